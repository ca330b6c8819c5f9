using System.Net;

namespace Vellaro.Tools;

/// <summary>Uses the system's proxy for outside addresses only: this machine may run the game's own server and is reached
/// directly.</summary>
[HiddenFromScripts]
public sealed class OuterProxy(IWebProxy system) : IWebProxy
{
    public static readonly OuterProxy Instance = new(HttpClient.DefaultProxy);

    public ICredentials? Credentials { get => system.Credentials; set => system.Credentials = value; }
    public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : system.GetProxy(destination);
    public bool IsBypassed(Uri host) => host.IsLoopback || system.IsBypassed(host);
}
