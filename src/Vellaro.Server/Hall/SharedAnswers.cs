namespace Vellaro.Server.Hall;

/// <summary>Long answers that are the same for everybody, kept for a while instead of being created for each player. Callers must
/// hold the world's turn.</summary>
internal sealed class SharedAnswers(World world)
{
    private const int Most = 20;
    private static readonly TimeSpan Lifetime = TimeSpan.FromMinutes(1);

    private readonly Dictionary<string, (byte[] Text, TimeSpan Since)> _all = [];

    public byte[]? Find(string name) => _all.TryGetValue(name, out var answer) && world.Uptime - answer.Since < Lifetime ? answer.Text : null;

    public byte[] Keep(string name, byte[] text)
    {
        if (_all.Count >= Most)
            _all.Remove(_all.MinBy(answer => answer.Value.Since).Key);
        _all[name] = (text, world.Uptime);
        return text;
    }
}
