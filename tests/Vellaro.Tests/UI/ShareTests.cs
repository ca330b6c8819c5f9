using Vellaro.Tools;
using ZXing;

namespace Vellaro.Tests;

public sealed class ShareTests : IDisposable
{
    private readonly TestFolder _folder = new();
    private readonly SceneObject _object = new("share");
    private readonly ShareUtil _share;

    public ShareTests() => _share = _object.AddComponent<ShareUtil>();

    public void Dispose()
    {
        EngineObject.DestroyNow(_object);
        _folder.Dispose();
    }

    private static string? Read(Texture code) => new BarcodeReaderGeneric { Options = { TryHarder = true } }
        .Decode(new RGBLuminanceSource(code.GetPixels(), code.Width, code.Height, RGBLuminanceSource.BitmapFormat.RGBA32))?.Text;

    [Theory]
    [InlineData("https://example.org/play", 100)]
    [InlineData("Vellaro 100001, für dich", 130)]
    public void A_QR_code_contains_its_address_and_has_the_requested_size(string address, int size)
    {
        var code = _share.Encode(address, size, size);
        Assert.Equal(address, Read(code));
        Assert.Equal((size, size), (code.Width, code.Height));
        Assert.InRange(_share.Encode(address, 10, 10).Width, 21 + 2 * _share.margin, 40);
    }

    [Fact]
    public void An_icon_covers_the_middle_of_a_QR_code_including_its_clear_parts()
    {
        _share.centerIcon = new Texture(4, 4, "icon");
        _share.centerIcon.SetPixels([.. Enumerable.Range(0, 16).SelectMany(i => i < 8 ? new byte[] { 255, 0, 0, 255 } : [0, 0, 0, 0])]);
        var pixels = _share.Encode("x", 100, 100).GetPixels();
        byte[] At(int x, int y) => pixels[((y * 100 + x) * 4)..][..4];
        Assert.Equal([255, 0, 0, 255], At(49, 49));
        Assert.Equal(0, At(49, 50)[3]);
        Assert.Equal(255, At(49, 53)[3]);
    }

    [Fact]
    public void A_picture_is_saved_among_those_of_the_game_whatever_its_name_says()
    {
        var before = ShareUtil.Gallery;
        ShareUtil.Gallery = Folders.Data + "/Pictures";
        try
        {
            var log = 0;
            _share.Savelocal("early.jpg", () => log++);
            Assert.Equal(("", 1), (_share.SavedFile, log));
            _share.currentTexture2D = _share.Encode("x", 50, 50);
            _share.Savelocal("../../look.jpg", () => log++);
            Assert.Equal(2, log);
            Assert.StartsWith(Path.GetFullPath(ShareUtil.Gallery) + "/", Path.GetFullPath(_share.SavedFile));
            Assert.Equal((50, 50), Texture.SizeOf(File.ReadAllBytes(_share.SavedFile)));
        }
        finally
        {
            ShareUtil.Gallery = before;
        }
    }
}
