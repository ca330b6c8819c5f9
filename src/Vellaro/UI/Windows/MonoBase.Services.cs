namespace Vellaro;

/// <summary>The services under the names that every view's script finds them by. Scripts can set another one.</summary>
public partial class MonoBase
{
    public HttpService _httpService { get => field ??= HttpService.Instance; set; }
    public HttpService _httpServer { get => _httpService; set => _httpService = value; }
    public NetService _netService { get => field ??= NetService.Instance; set; }
    public VLIAPManager _iapManager { get => field ??= VLIAPManager.Instance; set; }
    public TansyTools _tansyTools { get => field ??= TansyTools.Instance; set; }
}
