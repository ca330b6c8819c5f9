namespace Orrin;

/// <summary>Full-screen videos without any controls. They are skipped on platforms without a player.</summary>
public static class Movies
{
    public static Action<string, Color>? Player { get; set; }

    public static void Play(string file, Color background)
    {
        if (Player is { } player)
            player(file, background);
        else
            Log.Info($"No player for the film {file}");
    }
}
