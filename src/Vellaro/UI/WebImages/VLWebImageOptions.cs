namespace Vellaro.Tools.UI.VLWebImage;

[Flags]
public enum VLWebImageOptions
{
    None = 0,
    MemoryCache = 1,
    DiskCache = 2,
    ShowLoadingIndicator = 4,
}

/// <summary>Why a picture could not be loaded.</summary>
public class VLWebImageDownloaderError
{
    public enum ErrorType
    {
        Unknown,
        InvalidURL,
        NoInternet,
        UnresolvedHost,
        NotFound,
        RequestTimedOut,
        FailedURL,
    }

    public const string NotFoundText = "HTTP/1.1 404 Not Found";
    public const string UnresolvedText = "Cannot resolve destination host";
    public const string TimeoutText = "Request timeout";

    public ErrorType type;
    public string description;

    /// <summary>Some types have their own text; others are derived from the network's message.</summary>
    public VLWebImageDownloaderError(ErrorType type, string description = "") => (this.type, this.description) = (type, description) switch
    {
        (ErrorType.FailedURL, _) => (type, "Unable to convert downloaded data into texture"),
        (ErrorType.NoInternet, _) => (type, "No internet connection"),
        (ErrorType.InvalidURL, _) => (type, "Image url isn't valid"),
        (_, NotFoundText) => (ErrorType.NotFound, description),
        (_, UnresolvedText) => (ErrorType.UnresolvedHost, description),
        (_, TimeoutText) => (ErrorType.RequestTimedOut, description),
        _ => (type, description),
    };

    /// <summary>Requesting it again in this run would fail the same way.</summary>
    internal bool IsFinal => type is ErrorType.InvalidURL or ErrorType.NotFound or ErrorType.FailedURL;
}
