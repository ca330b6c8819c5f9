using Vellaro.Tools.UI.VLWebImage;
using Status = Vellaro.Tools.UI.VLWebImage.GifDecoder.Status;

namespace Vellaro.Tests.WebImages;

public sealed class GifDecoderTests
{
    /// <summary>The pixels as digits of `GifFile`, top row first.</summary>
    private static string Show(GifDecoder gif)
    {
        var (data, width, height) = (gif.GetCurrentFrame()!.data, gif.GetImageWidth(), gif.GetImageHeight());
        return string.Join('|', Enumerable.Range(0, height).Select(y => string.Concat(Enumerable.Range(0, width).Select(x =>
        {
            var at = ((height - 1 - y) * width + x) * 4;
            return data[at + 3] == 0 ? 0 : 1 + data.AsSpan(at, 3).IndexOf((byte)255);
        }))));
    }

    private static GifDecoder Open(byte[] file, Status expected = Status.Ok)
    {
        var gif = new GifDecoder();
        Assert.Equal(expected, gif.Read(new MemoryStream(file)));
        return gif;
    }

    /// <summary>What is shown after a second picture of one green pixel, depending on how the first two are disposed of.</summary>
    [Theory]
    [InlineData(1, 1, "111|112", "113|112")]
    [InlineData(2, 1, "000|002", "003|002")]
    [InlineData(1, 2, "111|112", "113|110")]
    [InlineData(1, 3, "111|112", "113|111")]
    public void Each_frame_is_drawn_over_what_the_last_one_leaves(int first, int second, string two, string three)
    {
        var gif = Open(new GifFile(3, 2).Picture(0, 0, 3, 2, "111111", first).Picture(2, 1, 1, 1, "2", second, 25)
            .Picture(2, 0, 5, 1, "33333").Whole);
        gif.ReadContents(false);
        Assert.Equal("111|111", Show(gif));
        gif.ReadContents(false);
        Assert.Equal((two, 0.25f), (Show(gif), gif.GetCurrentFrameDelay()));
        gif.ReadContents(false);
        Assert.Equal(three, Show(gif));
        gif.ReadContents(false);
        Assert.Equal((true, 3), (gif.AllFramesDecoded, gif.TotalNumberOfFrames));
    }

    [Fact]
    public void Interlaced_lines_are_read_in_four_passes()
    {
        var gif = Open(new GifFile(1, 10).Picture(0, 0, 1, 10, "1232312312", isInterlaced: true).Whole);
        gif.ReadContents(true);
        // Lines 0, 8, 4, 2, 6, 1, 3, 5, 7, 9.
        var lines = Show(gif).Split('|');
        Assert.Equal("1232312312", string.Concat(new[] { 0, 8, 4, 2, 6, 1, 3, 5, 7, 9 }.Select(line => lines[line])));
        gif.ReadContents(true);
        Assert.Equal((1, Status.Ok), (gif.GetFrameCount(), gif.GetStatus()));
    }

    [Fact]
    public void Compressed_pictures_read_as_other_programs_read_them()
    {
        var gif = Open(GifFile.FromElsewhere);
        gif.ReadContents(false);
        var (data, width, height) = (gif.GetCurrentFrame()!.data, gif.GetImageWidth(), gif.GetImageHeight());
        var rows = Enumerable.Range(0, height).SelectMany(y => data.AsSpan((height - 1 - y) * width * 4, width * 4).ToArray()).ToArray();
        Assert.Equal(Texture.FromFile(GifFile.FromElsewhere, "gif", 100)!.GetPixels(), rows);
    }

    [Fact]
    public void Hostile_and_broken_files_end_in_an_error_and_ask_for_no_memory()
    {
        Open("not a gif"u8.ToArray(), Status.FormatError);
        Open([], Status.FormatError);
        Open(new GifFile(65535, 65535).Whole, Status.FormatError);
        foreach (var file in new[]
        {
            new GifFile(2, 2).Whole,
            new GifFile(2, 2).Picture(0, 0, 65535, 65535, "1").Whole,
            new GifFile(2, 2).Picture(0, 0, 2, 2, "1111").Whole[..30],
        })
        {
            var gif = Open(file);
            gif.ReadContents(true);
            Assert.Equal((Status.FormatError, null), (gif.GetStatus(), gif.GetCurrentFrame()));
        }
        // Decoding any part of a file, with any damage, must end as well.
        var random = new Random(5);
        for (var i = 0; i < 2000; i++)
        {
            var file = GifFile.FromElsewhere[..random.Next(GifFile.FromElsewhere.Length)];
            for (var damage = random.Next(4); damage > 0 && file.Length > 13; damage--)
                file[random.Next(13, file.Length)] = (byte)random.Next(256);
            var gif = new GifDecoder();
            gif.Read(new MemoryStream(file));
            for (var picture = 0; picture < 3; picture++)
                gif.ReadContents(true);
        }
    }
}
