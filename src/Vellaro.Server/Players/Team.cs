using System.Text.Json.Serialization;

namespace Vellaro.Server.Players;

internal sealed class Team
{
    /// <summary>The team that all early players were in. It has no owner and is never deleted.</summary>
    public const long House = 1;

    [JsonIgnore]
    public long Id { get; set; }

    [JsonIgnore]
    public string Name { get; set; } = "";

    public long Owner { get; set; }
    public string Icon { get; set; } = "flag1";
    public string Info { get; set; } = "";
    public string City { get; set; } = "";
    public string Language { get; set; } = "";
    public bool IsClosed { get; set; }

    /// <summary>The trophies needed to join.</summary>
    public int Cups { get; set; }

    public List<Wish> Wishes { get; init; } = [];
}

/// <summary>A card that a member has asked the others for.</summary>
internal sealed class Wish
{
    public long Player { get; init; }
    public int Card { get; init; }
    public long Since { get; init; }
    public List<long> Givers { get; init; } = [];
}
