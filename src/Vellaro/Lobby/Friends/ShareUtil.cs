using System.Collections;
using QRCoder;

namespace Vellaro.Tools;

/// <summary>Creates a picture to share: a layout drawn by a camera, with a QR code that leads to an address.</summary>
public class ShareUtil : Component
{
    [Field] public Texture? centerIcon;
    [Field] public int codeSize = 100;
    [Field] public int margin = 2;
    [Field] public float wait = 0.5f;

    /// <summary>Replaces fully transparent parts of the icon.</summary>
    [Field] public Color alpha = new(1f, 1f, 1f, 0f);

    public Texture? currentTexture2D;

    /// <summary>The folder where this device keeps its pictures.</summary>
    [Orrin.Lua.HiddenFromScripts]
    public static string Gallery { get; set; } = Folders.Pictures;

    /// <summary>The last file written by `Savelocal`; empty if that failed.</summary>
    public string SavedFile { get; private set; } = "";

    public void MergeCode(Texture renderTexture, RawImage rawImage, RawImage codeRawImage, string codeUrl, string filePath) =>
        StartRoutine(IEMergeCode(renderTexture, rawImage, codeRawImage, codeUrl, filePath));

    /// <summary>The code is at least this large. It is rotated by 90 degrees, which readers don't mind.</summary>
    public Texture Encode(string content, int width, int height)
    {
        using var code = QRCodeGenerator.GenerateQrCode(content, QRCodeGenerator.ECCLevel.M, forceUtf8: true);
        const int ownMargin = 4;
        var modules = code.ModuleMatrix;
        var count = modules.Count - 2 * ownMargin;
        var whole = count + 2 * margin;
        var (w, h) = (Math.Max(width, whole), Math.Max(height, whole));
        var scale = Math.Min(w, h) / whole;
        var (left, top) = ((w - count * scale) / 2, (h - count * scale) / 2);
        var pixels = new byte[w * h * 4];
        for (var y = 0; y < h; y++)
            for (var x = 0; x < w; x++)
                Put(pixels, w, x, y, IsDark(y, x) ? Color.Black : Color.White);
        PutIcon(pixels, w, h);
        var texture = new Texture(w, h, "code");
        texture.SetPixels(pixels, bottomRowFirst: true);
        return texture;

        bool IsDark(int column, int row) => column >= left && row >= top && (column - left) / scale < count && (row - top) / scale < count
            && modules[ownMargin + (row - top) / scale][ownMargin + (column - left) / scale];
    }

    /// <summary>Saves to the game's album.</summary>
    public void Savelocal(string filename, Action? callback)
    {
        SavedFile = "";
        try
        {
            var album = Path.Combine(Gallery is "" ? Folders.Data : Gallery, Path.GetFileName(TansyTools.Instance.GetLocalizedString("picture.logo")));
            Directory.CreateDirectory(album);
            var file = Path.Combine(album, Path.GetFileName(filename));
            File.WriteAllBytes(file, currentTexture2D?.ToJpeg() ?? throw new InvalidOperationException("there is no picture yet"));
            SavedFile = file;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidOperationException)
        {
            VLDebug.LogWarning($"The picture is not saved: {e.Message}");
        }
        callback?.Invoke();
    }

    /// <summary>Opens the picture's folder, from which it can be dragged anywhere, and copies its path.</summary>
    public void ShareToApp(string fileUrl)
    {
        App.Clipboard = fileUrl;
        App.ShowFolderOf(fileUrl);
    }

    private IEnumerator IEMergeCode(Texture layout, RawImage shown, RawImage code, string address, string file)
    {
        yield return null;
        code.Texture = Encode(address, codeSize, codeSize);
        yield return Wait.Seconds(wait);
        var picture = new Texture(layout.Width, layout.Height, "share");
        picture.SetPixels(layout.GetPixels());
        shown.Texture = currentTexture2D = picture;
        File.WriteAllBytes(Folders.Writable(file), picture.ToJpeg());
    }

    private void PutIcon(byte[] pixels, int w, int h)
    {
        if (centerIcon is not { } icon)
            return;
        var source = icon.GetPixels();
        var (halfWidth, halfHeight) = (icon.Width / 2, icon.Height / 2);
        for (var y = Math.Max(0, h / 2 - halfHeight); y < Math.Min(h, h / 2 - halfHeight + icon.Height); y++)
            for (var x = Math.Max(0, w / 2 - halfWidth); x < Math.Min(w, w / 2 - halfWidth + icon.Width); x++)
            {
                var at = ((icon.Height - 1 - (y - h / 2 + halfHeight)) * icon.Width + x - w / 2 + halfWidth) * 4;
                if (source[at + 3] > 0)
                    source.AsSpan(at, 4).CopyTo(pixels.AsSpan((y * w + x) * 4));
                else
                    Put(pixels, w, x, y, alpha);
            }
    }

    private static void Put(byte[] pixels, int width, int x, int y, Color color)
    {
        var at = (y * width + x) * 4;
        (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) = (Byte(color.R), Byte(color.G), Byte(color.B), Byte(color.A));
        static byte Byte(float part) => (byte)MathF.Round(Math.Clamp(part, 0f, 1f) * 255f);
    }
}
