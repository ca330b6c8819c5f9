using System.Net;
using Vellaro.Tests.Http;
using Vellaro.Tools;
using Vellaro.Tools.UI.VLWebImage;
using static Vellaro.Tools.UI.VLWebImage.VLWebImageDownloaderError;

namespace Vellaro.Tests.WebImages;

public sealed class WebImageTests : IDisposable
{
    private const string Server = "http://127.0.0.1:9/";
    private static readonly byte[] Red = Png(255, 0), Green = Png(0, 255);

    private readonly TestFolder _folder = new();
    private readonly FakeNetwork _network = new();

    public WebImageTests()
    {
        ForgetAll();
        HttpExchange.Network = _network;
        _network.Answer = _ => Send(Red);
    }

    public void Dispose()
    {
        ForgetAll();
        _folder.Dispose();
    }

    /// <summary>Eight by eight pixels: a size that must not be mistaken for an error.</summary>
    private static byte[] Png(byte red, byte green)
    {
        var texture = new Texture(8, 8);
        texture.SetPixels([.. Enumerable.Range(0, 64).SelectMany(_ => new byte[] { red, green, 0, 255 })]);
        return texture.ToPng();
    }

    private static HttpResponseMessage Reply(byte[] file, HttpStatusCode status = HttpStatusCode.OK) =>
        new(status) { Content = new ByteArrayContent(file) };

    private static Task<HttpResponseMessage> Send(byte[] file, HttpStatusCode status = HttpStatusCode.OK) => Task.FromResult(Reply(file, status));

    /// <summary>Leaves time for other threads.</summary>
    private static void StepUntil(Func<bool> isSo)
    {
        for (var i = 0; i < 5000 && !isSo(); i++)
        {
            GameLoop.Step();
            Task.Delay(TimeSpan.FromMilliseconds(1), TimeProvider.System).Wait();
        }
        GameLoop.Steps(3);
    }

    /// <summary>As if the program had restarted.</summary>
    private static void ForgetAll()
    {
        foreach (var part in new Component?[]
            { Scenes.FindObject<VLWebImageManager>(), Scenes.FindObject<VLWebImageDownloader>(), Scenes.FindObject<SDImageCache>() })
            EngineObject.DestroyNow(part.OrNone()?.Object);
    }

    private static Image NewImage() => new SceneObject("image", ui: true).AddComponent<Image>();

    private static void AssertShows(Image image, byte red, byte green)
    {
        StepUntil(() => Shown() is [var r, var g, ..] && (r, g) == (red, green));
        Assert.Equal([red, green], Shown()![..2]);

        byte[]? Shown() => image.Sprite?.Texture.GetPixels();
    }

    [Fact]
    public void A_picture_is_fetched_once_for_all_and_kept_for_the_next_start()
    {
        var (one, two) = (NewImage(), NewImage());
        one.LoadImageURLInCacheDisk(Server + "a.png", null);
        two.LoadImageURLInCacheDisk(Server + "a.png", null);
        AssertShows(one, 255, 0);
        AssertShows(two, 255, 0);
        ForgetAll();
        var three = NewImage();
        three.LoadImageURLInCacheDisk(Server + "a.png", null);
        AssertShows(three, 255, 0);
        Assert.Single(_network.All);

        // Half a file, as after a crash, is fetched again.
        ForgetAll();
        File.WriteAllBytes(Path.Combine(_folder["VLWebImage"], SDImageCache.FilenameForURL(Server + "a.png")), Red[..20]);
        three.LoadImageURLInCacheDisk(Server + "a.png", null);
        StepUntil(() => _network.All.Count == 2);
        Assert.Equal(2, _network.All.Count);
    }

    [Fact]
    public void Only_the_last_requested_picture_is_shown()
    {
        var replies = new Dictionary<string, TaskCompletionSource<HttpResponseMessage>>();
        _network.Answer = request => (replies[request.Url[^1..]] = new()).Task;
        var image = NewImage();
        image.LoadImageURLInCacheMemory(Server + "a", null);
        image.LoadImageURLInCacheMemory(Server + "b", null);
        replies["b"].SetResult(Reply(Green));
        replies["a"].SetResult(Reply(Red));
        AssertShows(image, 0, 255);

        // Even if the last one is known to be broken.
        var failures = 0;
        image.GetComponent<VLWebImage>()!.OnLoadingError += _ => failures++;
        image.LoadImageURLInCacheMemory(Server + "broken", null);
        replies["n"].SetResult(Reply([1, 2, 3]));
        StepUntil(() => failures == 1);
        image.LoadImageURLInCacheMemory(Server + "e", null);
        image.LoadImageURLInCacheMemory(Server + "broken", null);
        Assert.Equal(2, failures);
        replies["e"].SetResult(Reply(Red));
        GameLoop.Steps(20);
        AssertShows(image, 0, 255);

        image.LoadImageURLInCacheMemory(Server + "c", null);
        image.StopLoadImageURL();
        replies["c"].SetResult(Reply(Red));
        AssertShows(image, 0, 255);
        image.LoadImageURLInCacheMemory(Server + "d", null);
        EngineObject.DestroyNow(image.GetComponent<VLWebImage>());
        replies["d"].SetResult(Reply(Red));
        GameLoop.Steps(20);
        Assert.Null(image.Sprite);
    }

    [Fact]
    public void Six_pictures_load_at_a_time_and_failures_make_room_for_others()
    {
        var replies = new List<TaskCompletionSource<HttpResponseMessage>>();
        _network.Answer = _ =>
        {
            replies.Add(new());
            return replies[^1].Task;
        };
        for (var i = 0; i < 8; i++)
            VLWebImageManager.Instance.LoadImageWithURL($"{Server}{i}", i + 1, 0, null, (_, _) => throw new InvalidOperationException("as a test"));
        GameLoop.Steps(20);
        Assert.Equal(6, replies.Count);
        replies[2].SetException(new HttpRequestException("refused"));
        StepUntil(() => replies.Count == 7);
        Assert.Equal(7, replies.Count);
        VLWebImageManager.Instance.RemoveOldInstanceOperationsFromQueue(1);
        Assert.Equal(8, replies.Count);
    }

    [Theory]
    [InlineData("ftp://127.0.0.1/a", 200, "picture", ErrorType.InvalidURL, 0)]
    [InlineData("http:/a", 200, "picture", ErrorType.InvalidURL, 0)]
    [InlineData(Server + "a", 404, "", ErrorType.NotFound, 1)]
    [InlineData(Server + "b", 500, "", ErrorType.Unknown, 2)]
    [InlineData(Server + "c", 200, "<html>no picture, whatever its length says</html>", ErrorType.FailedURL, 1)]
    public void Pictures_that_can_never_load_are_requested_once(string url, int status, string body, ErrorType expected, int requests)
    {
        _network.Answer = _ => Send(body == "picture" ? Red : System.Text.Encoding.UTF8.GetBytes(body), (HttpStatusCode)status);
        var errors = new List<VLWebImageDownloaderError?>();
        for (var i = 0; i < 2; i++)
        {
            VLWebImageManager.Instance.LoadImageWithURL(url, 1, VLWebImageOptions.DiskCache, null, (error, _) => errors.Add(error));
            StepUntil(() => errors.Count > i);
        }
        Assert.Equal(expected, errors[0]?.type);
        Assert.Equal((2, requests), (errors.Count, _network.All.Count));
    }

    [Fact]
    public void The_cache_deletes_unused_files_first_and_then_the_oldest()
    {
        var cache = SDImageCache.Instance;
        string Add(string name, int days, int unseenDays)
        {
            var path = Path.Combine(_folder["VLWebImage"], name);
            File.WriteAllBytes(path, new byte[100]);
            File.SetLastWriteTimeUtc(path, Time.UtcNow.UtcDateTime.AddDays(-days));
            File.SetLastAccessTimeUtc(path, Time.UtcNow.UtcDateTime.AddDays(-unseenDays));
            return path;
        }
        var files = new[] { Add("unseen", 9, 8), Add("old", 20, 1), Add("new", 1, 1) };
        cache.DeleteOldFilesOnDisk();
        Assert.Equal([false, true, true], files.Select(File.Exists));
        cache.maxCacheSize = 199;
        cache.DeleteOldFilesOnDisk();
        Assert.Equal([false, false, false], files.Select(File.Exists));
        files = [Add("old", 20, 1), Add("new", 1, 1), Add("newest", 0, 0)];
        cache.maxCacheSize = 250;
        cache.DeleteOldFilesOnDisk();
        Assert.Equal([false, false, true], files.Select(File.Exists));
    }

    /// <summary>The digits of `GifFile` shown while the animation runs, and what becomes of the thread.</summary>
    [Theory]
    [InlineData(true, false, "1231231")]
    [InlineData(false, false, "123")]
    [InlineData(true, true, "121212")]
    public void An_animated_picture_repeats_or_stops_at_its_end(bool loops, bool isCut, string expected)
    {
        var gif = new GifFile(1, 1).Picture(0, 0, 1, 1, "1").Picture(0, 0, 1, 1, "2").Picture(0, 0, 1, 1, "3");
        _network.Answer = _ => Send(isCut ? gif.Cut : gif.Whole);
        var raw = new SceneObject("gif", ui: true).AddComponent<RawImage>();
        var player = raw.Object.AddComponent<SDAnimatedImage>();
        (player.loop, player.imageURL) = (loops, Server + "a.gif");
        var seen = "";
        StepUntil(() =>
        {
            if (raw.Texture?.GetPixels() is { } pixels && $"{1 + pixels.AsSpan(0, 3).IndexOf((byte)255)}" is var now && !seen.EndsWith(now))
                seen += now;
            return seen.Length == expected.Length;
        });
        Assert.Equal(expected, seen);
        GameLoop.Steps(20);
        Assert.Equal(loops ? SDAnimatedImage.State.Playing : SDAnimatedImage.State.Paused, player.state);
        EngineObject.DestroyNow(raw.Object);
    }

    [Fact]
    public void Still_and_animated_pictures_are_both_shown()
    {
        var gif = new GifFile(1, 1).Picture(0, 0, 1, 1, "1").Picture(0, 0, 1, 1, "2").Whole;
        _network.Answer = request => Send(request.Url.EndsWith("gif") ? gif : Green);
        var image = NewImage();
        image.ShowImageURL(Server + "a.gif");
        AssertShows(image, 255, 0);
        AssertShows(image, 0, 255);
        AssertShows(image, 255, 0);
        image.ShowImageURL(Server + "a.png");
        AssertShows(image, 0, 255);
        GameLoop.Steps(60);
        Assert.Equal(8, image.Sprite!.Texture.Width);
    }

    [Fact]
    public void A_still_picture_cannot_be_played_as_an_animation()
    {
        var player = NewImage().Object.AddComponent<SDAnimatedImage>();
        player.imageURL = Server + "a.png";
        var errors = 0;
        player.OnDecodingError += () => errors++;
        StepUntil(() => errors > 0);
        Assert.Equal((1, SDAnimatedImage.State.DecodingError), (errors, player.state));
    }

    [Theory]
    [InlineData("  picture.png ", true)]
    [InlineData("../picture.png", false)]
    [InlineData("broken.png", false)]
    [InlineData("", false)]
    public void A_file_of_the_players_folder_can_be_shown(string path, bool shows)
    {
        File.WriteAllBytes(_folder["picture.png"], Red);
        File.WriteAllBytes(Path.Combine(Path.GetDirectoryName(Folders.Data)!, "picture.png"), Red);
        File.WriteAllBytes(_folder["broken.png"], Red[10..]);
        var loader = NewImage().Object.AddComponent<ImageDiskCacheLoader>();
        Assert.Equal(shows, loader.LoadIOImage(path.Trim() == "" ? "" : $"{ImageDiskCacheLoader.DiskCacheMainPath}/{path.Trim()}", Vector2.One) != null);
    }
}
