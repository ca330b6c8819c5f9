using Vellaro.Match3.LuaDatas;
using ScriptProfile = Vellaro.Match3.LuaDatas.UserPhotoProfile;

namespace Vellaro.Match3.Utilities;

/// <summary>Players' flags and pictures.</summary>
public static partial class Match3Util
{
    private const string HomeFlag = "US";
    private const string AvatarPrefix = "Avatar_";

    public static void GetUserCountrySprite(string? city, Datas.UserPhotoProfile? profile, Action<Sprite?>? onComplete) =>
        ShowFlag(city, profile?.avatarFrame, onComplete);

    public static void GetUserCountrySprite(string? city, ScriptProfile? profile, Action<Sprite?>? onComplete) =>
        ShowFlag(city, profile?.avatarFrame, onComplete);

    /// <summary>Shows the default picture at once, then the player's own, which may have to be downloaded.</summary>
    public static IHttpTask? GetUserPhotoSprite(string? address, Datas.UserPhotoProfile? profile, Action<Sprite?, string>? onComplete) =>
        ShowPhoto(address, profile?.avatar, onComplete);

    public static IHttpTask? GetUserPhotoSprite(string? address, ScriptProfile? profile, Action<Sprite?, string>? onComplete) =>
        ShowPhoto(address, profile?.avatar, onComplete);

    public static SeasonPassData? GetSeasonPassInfo() =>
        ScriptModules.AskInstance("Game/Model/ModelManager", manager => manager.CallFunc<SeasonPassData>("GetNewSeasonPassData"));

    /// <summary>A frame chosen by the player also determines the flag: "frame_de" means the German one.</summary>
    private static void ShowFlag(string? city, string? frame, Action<Sprite?>? onComplete)
    {
        var name = string.IsNullOrEmpty(frame) ? city : frame.Split('_') is [_, var country, ..] ? country.ToUpperInvariant() : frame;
        onComplete?.Invoke(ConfigResourceLoader.Instance.GetCountryFlagSprite(string.IsNullOrEmpty(name) ? HomeFlag : name));
    }

    /// <summary>The address comes from another player, so only plain web addresses are requested.</summary>
    private static IHttpTask? ShowPhoto(string? address, string? avatar, Action<Sprite?, string>? onComplete)
    {
        var loader = ConfigResourceLoader.Instance;
        onComplete?.Invoke(loader.GetDefaultUserIconImage(), "");
        if (!string.IsNullOrEmpty(avatar))
        {
            onComplete?.Invoke(loader.GetUserLocalIconImage(avatar.StartsWith(AvatarPrefix, StringComparison.Ordinal) ? avatar : AvatarPrefix + avatar), "");
            return null;
        }
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme != Uri.UriSchemeHttp && uri.Scheme != Uri.UriSchemeHttps)
            return null;
        return HttpService.Instance.RequestUserIcon(address, (sprite, answered) =>
        {
            if (sprite != null && answered == address)
                onComplete?.Invoke(sprite, answered);
            else
                sprite?.Texture.Dispose();
        });
    }
}
