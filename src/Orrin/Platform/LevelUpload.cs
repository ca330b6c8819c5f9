using System.Runtime.InteropServices;
using Raylib_cs;

namespace Orrin;

/// <summary>Uploads pictures with all their levels. The window library sends the first level before it says that smaller ones follow.
/// Common drivers then keep that level twice until the texture is drawn, and copy it in the middle of the game.</summary>
internal static unsafe class LevelUpload
{
    private const int Texture2D = 0x0de1, Rgba = 0x1908, Rgba8 = 0x8058;

    private static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, byte*, void> SendLevel = Find();

    /// <summary>Returns the device's own number for the texture.</summary>
    public static uint Send(byte* pixels, int width, int height)
    {
        var levels = SmallerLevels.Count(width, height);
        if (SendLevel == null)
            return Rlgl.LoadTexture(pixels, width, height, PixelFormat.UncompressedR8G8B8A8, levels);
        var texture = Rlgl.LoadTexture(null, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR_MIP_NEAREST);
        Rlgl.EnableTexture(texture);
        for (var level = 0; level < levels; level++)
        {
            SendLevel(Texture2D, level, Rgba8, width, height, 0, Rgba, Rlgl.UNSIGNED_BYTE, pixels);
            pixels += width * height * 4;
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        }
        Rlgl.DisableTexture();
        return texture;
    }

    private static delegate* unmanaged<int, int, int, int, int, int, int, int, byte*, void> Find()
    {
        var library = OperatingSystem.IsWindows() ? "opengl32.dll" : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL" : "libGL.so.1";
        return NativeLibrary.TryLoad(library, out var gl) && NativeLibrary.TryGetExport(gl, "glTexImage2D", out var function)
            ? (delegate* unmanaged<int, int, int, int, int, int, int, int, byte*, void>)function : null;
    }
}
