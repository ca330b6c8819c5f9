namespace Vellaro.Tools.UI.VLWebImage;

/// <summary>Limits for picture files. They come from strangers, and a few bytes could ask for all the memory.</summary>
internal static class PictureFile
{
    public const int LargestSide = 4096;

    /// <summary>Files of this size or smaller cannot contain anything to show.</summary>
    public const int LeastBytes = 32;

    public static bool CanBeShown(byte[] file) =>
        file.Length > LeastBytes && Texture.SizeOf(file) is var (width, height) && Math.Max(width, height) <= LargestSide;
}
