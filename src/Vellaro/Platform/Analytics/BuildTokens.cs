using System.Security.Cryptography;
using System.Text;
using Vellaro.Extensions;

namespace Vellaro.Tools;

/// <summary>Tokens that identify the game and its events to outside services: set in the settings, or derived from the name.</summary>
[HiddenFromScripts]
public static class BuildTokens
{
    private const string Signs = "0123456789abcdefghijklmnopqrstuvwxyz";

    public static string Of(string name, int length = 6) => VLBuildSettings.appInfo?["tokens"]?[name]?.ToString()
        ?? string.Concat(SHA256.HashData(Encoding.UTF8.GetBytes(name)).Take(length).Select(b => Signs[b % Signs.Length]));
}
