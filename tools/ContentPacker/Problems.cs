namespace Vellaro.ContentPacker;

/// <summary>Problems in the content, with file and line, in the format that build tools understand.</summary>
internal sealed class Problems
{
    private readonly HashSet<string> _lines = [];

    public int Count => _lines.Count;

    public void Add(string file, int line, string what)
    {
        lock (_lines)
            _lines.Add($"content/{file}({Math.Max(1, line)}): error CONTENT: {what.ReplaceLineEndings(" ")}");
    }

    public IEnumerable<string> Lines => _lines.Order(StringComparer.Ordinal);
}

internal sealed class ContentException(string file, int line, string what) : Exception(what)
{
    public string File { get; } = file;
    public int Line { get; } = line;
}
