namespace Vellaro.Tools.UI.VLWebImage;

/// What a picture file may be. It comes from strangers: a few bytes can ask for all memory.
internal static class PictureFile
{
    public const int LargestSide = 4096;

    /// Files that are no larger hold nothing that could be shown.
    public const int LeastBytes = 32;

    public static bool CanBeShown(byte[] file) =>
        file.Length > LeastBytes && Texture.SizeOf(file) is var (width, height) && Math.Max(width, height) <= LargestSide;
}
