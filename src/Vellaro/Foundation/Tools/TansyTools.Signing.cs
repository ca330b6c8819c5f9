using System.Security.Cryptography;
using System.Text;

namespace Vellaro.Tools;

public partial class TansyTools
{
    /// A payload for an outside service: its text for addresses, then 16 digits that only the holder of the secret can make.
    public string OstrunEncode(string jsonString, string secret)
    {
        var body = Convert.ToBase64String(Encoding.UTF8.GetBytes(jsonString)).Replace('+', '-').Replace('/', '_').Replace("=", "");
        var digest = Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(body + secret)));
        return body + digest[8..24];
    }
}
