using System.Net;

namespace Vellaro.Tools;

/// The system's proxy is for the world outside: this machine, where the game's own server may run, answers for itself.
[HiddenFromScripts]
public sealed class OuterProxy(IWebProxy system) : IWebProxy
{
    public static readonly OuterProxy Instance = new(HttpClient.DefaultProxy);

    public ICredentials? Credentials { get => system.Credentials; set => system.Credentials = value; }
    public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : system.GetProxy(destination);
    public bool IsBypassed(Uri host) => host.IsLoopback || system.IsBypassed(host);
}
