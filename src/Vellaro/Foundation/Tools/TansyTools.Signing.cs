using System.Security.Cryptography;
using System.Text;

namespace Vellaro.Tools;

public partial class TansyTools
{
    /// <summary>Encodes a payload for an outside service: URL-safe text, followed by a 16-digit signature made with the secret.</summary>
    public string OstrunEncode(string jsonString, string secret)
    {
        var body = Convert.ToBase64String(Encoding.UTF8.GetBytes(jsonString)).Replace('+', '-').Replace('/', '_').Replace("=", "");
        var digest = Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(body + secret)));
        return body + digest[8..24];
    }
}
