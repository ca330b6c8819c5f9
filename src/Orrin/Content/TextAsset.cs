using System.Text;

namespace Orrin;

/// <summary>Text or plain bytes.</summary>
public sealed class TextAsset(string name, byte[] bytes)
{
    private string? _text;

    public string Name { get; } = name;
    public byte[] Bytes { get; private set; } = bytes;
    public string Text => _text ??= Encoding.UTF8.GetString(Bytes);

    internal void Replace(byte[] bytes) => (Bytes, _text) = (bytes, null);
}
