using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vellaro.Tools;

/// <summary>A member of the social network.</summary>
public class UserProfile
{
    private string _userId = "", _name = "", _email = "", _imageUrl = "";

    public UserProfile() { }
    public UserProfile(UserProfile? other)
    {
        if (other != null)
            (_userId, _name, _email, _imageUrl) = (other._userId, other._name, other._email, other._imageUrl);
    }
    public UserProfile(string jsonString) => Init(jsonString);
    public UserProfile(SocialProfile? profile) => Init(profile);
    public UserProfile(Dictionary<string, object?>? dict) => Init(dict);

    public string UserID { get => _userId; internal set => _userId = value; }
    public string Name { get => _name; internal set => _name = value; }
    public string Email { get => _email; internal set => _email = value; }
    public string ImageURL { get => _imageUrl; internal set => _imageUrl = value; }

    public void Init(SocialProfile? profile)
    {
        if (profile != null)
            (_userId, _name, _email, _imageUrl) = (profile.UserID, profile.Name, profile.Email, profile.ImageURL);
    }

    /// <summary>Fields missing from the text keep their values.</summary>
    public void Init(string jsonString) => Take(Read(jsonString, isLogged: true));
    public void Init(Dictionary<string, object?>? dict) => Take(ToNode(dict));

    public bool IsComplete() => _userId != "" && _name != "";

    public static string PictureDataDeserializeToUrl(string jsonString) => PictureOf(Read(jsonString, isLogged: false)) ?? "";
    public static string PictureDataDeserializeToUrl(Dictionary<string, object?>? dict) => PictureOf(ToNode(dict)) ?? "";

    public override string ToString() => $"UserProfile: {{\nUserId: {_userId}, \nName: {_name}, \nImageUrl: {_imageUrl}, \nEmail: {_email} \n}}";

    internal void Take(JsonObject? data)
    {
        (_name, _userId, _email) = (data?["name"]?.ToString() ?? _name, data?["id"]?.ToString() ?? _userId, data?["email"]?.ToString() ?? _email);
        _imageUrl = PictureOf(data) ?? _imageUrl;
    }

    private static string? PictureOf(JsonObject? data) =>
        ((data?["picture"] as JsonObject)?["data"] as JsonObject)?["url"]?.ToString();

    private static JsonObject? ToNode(Dictionary<string, object?>? dict) => JsonNode.Parse(Json.Write(dict)) as JsonObject;

    private static JsonObject? Read(string text, bool isLogged)
    {
        try
        {
            return string.IsNullOrEmpty(text) ? null : JsonNode.Parse(text) as JsonObject;
        }
        catch (JsonException e)
        {
            if (isLogged)
                VLDebug.LogError($"A profile that does not read: {e.Message}");
            return null;
        }
    }
}
