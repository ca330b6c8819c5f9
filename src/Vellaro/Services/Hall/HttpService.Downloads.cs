namespace Vellaro.Match3.Services;

// Pictures and files from any address, downloaded alongside the hall's requests.
public partial class HttpService
{
    public IHttpTask? RequestUserIcon(string? uri, Action<Sprite?>? onSuccess, Action? onFailure = null) =>
        RequestUserIcon(uri, (icon, _) => onSuccess?.Invoke(icon), onFailure);

    /// <summary>Without an address, returns the default avatar at once.</summary>
    public IHttpTask? RequestUserIcon(string? uri, Action<Sprite?, string>? onSuccess, Action? onFailure = null)
    {
        if (string.IsNullOrEmpty(uri))
        {
            onSuccess?.Invoke(ConfigResourceLoader.Instance.GetDefaultUserIconImage(), "");
            return null;
        }
        return RequestTexture(uri, (texture, url) => onSuccess?.Invoke(new Sprite(texture), url), onFailure);
    }

    /// <summary>For scripts, which can't choose between the two overloads above.</summary>
    public IHttpTask? RequestUserIconReturnUrl(string? uri, Action<Sprite?, string>? onSuccess, Action? onFailure = null) =>
        RequestUserIcon(uri, onSuccess, onFailure);

    public IHttpTask? RequestTexture(string? uri, Action<Texture, string>? onSuccess, Action? onFailure)
    {
        if (string.IsNullOrEmpty(uri))
        {
            onFailure?.Invoke();
            return null;
        }
        return _httpUtil!.GetTexture(uri, "", (texture, _) => onSuccess?.Invoke(texture, uri), (_, _) => onFailure?.Invoke(),
            HttpRetryType.NoExtraRetry);
    }

    public IHttpTask? DownloadBytes(string? uri, Action<byte[]>? onSuccess, Action<int, string>? onFailure, HttpRetryType type)
    {
        if (string.IsNullOrEmpty(uri))
        {
            onFailure?.Invoke(-1, "url is null!");
            return null;
        }
        return _httpUtil!.DownBytes(uri, onSuccess, onFailure, type);
    }

    public void DownloadText(string url, Action<string>? onSuccess, Action<int, string>? onFail) =>
        _httpUtil!.DownText(url, onSuccess, onFail, HttpRetryType.TipRetry);
}
