namespace Vellaro.Tools.UI.VLWebImage;

/// Limits for picture files. They come from strangers, and a few bytes could ask for all the memory.
internal static class PictureFile
{
    public const int LargestSide = 4096;

    /// Files of this size or smaller cannot contain anything to show.
    public const int LeastBytes = 32;

    public static bool CanBeShown(byte[] file) =>
        file.Length > LeastBytes && Texture.SizeOf(file) is var (width, height) && Math.Max(width, height) <= LargestSide;
}
