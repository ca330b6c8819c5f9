using System.Security.Cryptography;
using System.Text;
using Vellaro.Extensions;

namespace Vellaro.Tools;

/// <summary>Encrypts payloads for scripts. The text form is a vector of 16 characters and the ciphertext in Base64.</summary>
public static class VLEncryption
{
    private const int VectorLength = 16;
    private const string VectorCharacters = "abcdefghijklmnopqrstuvwxyz0123456789";

    private static byte[] _key = [];

    /// <summary>32 characters from the build's configuration; without them nothing is encrypted.</summary>
    public static string KEY => VLBuildSettings.Text("payload_key");

    public static void Init() => _key = Encoding.UTF8.GetBytes(KEY);

    public static string StringToBase64(string text) =>
        Try(nameof(StringToBase64), text, () => Convert.ToBase64String(Encoding.UTF8.GetBytes(text ?? "")));

    public static string Base64ToString(string base64) =>
        Try(nameof(Base64ToString), base64, () => Encoding.UTF8.GetString(Convert.FromBase64String(base64 ?? "")));

    /// <summary>Null on an error. The plain text is never logged.</summary>
    public static byte[]? EncryptionByAES(string plainText, byte[] key, byte[] IV)
    {
        try
        {
            var text = Given(Encoding.UTF8.GetBytes(plainText ?? ""), "沒有要加密的文字");
            using var aes = Aes.Create();
            aes.Key = Given(key, "沒有提供秘钥");
            return aes.EncryptCbc(text, Given(IV, "沒有提供IV"));
        }
        catch (Exception e) when (e is ArgumentException or CryptographicException)
        {
            Report(nameof(EncryptionByAES), e, "");
            return null;
        }
    }

    public static string DecryptionByAES(byte[] cipherText, byte[] key, byte[] IV)
    {
        try
        {
            var cipher = Given(cipherText, "沒有要解密的內容");
            using var aes = Aes.Create();
            aes.Key = Given(key, "沒有提供金鑰");
            return Encoding.UTF8.GetString(aes.DecryptCbc(cipher, Given(IV, "沒有提供IV")));
        }
        catch (Exception e) when (e is ArgumentException or CryptographicException)
        {
            Report(nameof(DecryptionByAES), e, Convert.ToBase64String(cipherText ?? []));
            return "";
        }
    }

    public static string Encryption2Base64ByAES(string plainText, byte[] key, byte[] IV) =>
        EncryptionByAES(plainText, key, IV) is { } cipher ? Convert.ToBase64String(cipher) : "";

    public static string Decryption2StringByAES(string base64, byte[] key, byte[] IV) =>
        Try(nameof(Decryption2StringByAES), base64, () => DecryptionByAES(Convert.FromBase64String(base64 ?? ""), key, IV));

    public static string RandomIV() => RandomNumberGenerator.GetString(VectorCharacters, VectorLength);

    public static string EncryptHttp(string json)
    {
        var vector = RandomIV();
        return Encryption2Base64ByAES(json, _key, Encoding.UTF8.GetBytes(vector)) is not "" and var cipher ? vector + cipher : "";
    }

    public static void EncryptHttp(string json, Action<string>? onComplete) => onComplete?.Invoke(EncryptHttp(json));

    public static string DecryptHttp(string base64) => Try(nameof(DecryptHttp), base64, () =>
        DecryptionByAES(Convert.FromBase64String((base64 ?? "")[VectorLength..]), _key, Encoding.UTF8.GetBytes(base64![..VectorLength])));

    public static string SyncEncryptHttp(string json) => EncryptHttp(json);
    public static string SyncDecryptHttp(string base64) => DecryptHttp(base64);
    public static Task<string> AsyncEncryptHttp(string json) => Task.Run(() => EncryptHttp(json));
    public static Task<string> AsyncDecryptHttp(string base64) => Task.Run(() => DecryptHttp(base64));

    /// <summary>32 lowercase hex digits; empty if the file can't be read.</summary>
    public static string GetMD5HashFromFile(string fileName)
    {
        try
        {
            using var file = File.OpenRead(Folders.Readable(fileName));
            return Convert.ToHexStringLower(MD5.HashData(file));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            VLDebug.LogError($"GetMD5HashFromFile() fail,error:{e.Message}");
            return "";
        }
    }

    private static byte[] Given(byte[]? bytes, string otherwise) => bytes is { Length: > 0 } ? bytes : throw new ArgumentException(otherwise);

    private static string Try(string name, string? input, Func<string> convert)
    {
        try
        {
            return convert();
        }
        catch (Exception e) when (e is FormatException or ArgumentException)
        {
            Report(name, e, input);
            return "";
        }
    }

    private static void Report(string name, Exception e, string? input) => VLDebug.LogError($"{name} Error->{e.Message}\n{input}");
}
