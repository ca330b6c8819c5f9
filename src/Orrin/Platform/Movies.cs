namespace Orrin;

/// Films over the whole screen, without anything to press. Where the platform has no player they are passed over.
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
