using System.Text.Json.Serialization;

namespace Vellaro.Server.Players;

internal sealed class Team
{
    /// The team that all early players were in. It has no owner and is never deleted.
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

    /// The trophies needed to join.
    public int Cups { get; set; }

    public List<Wish> Wishes { get; init; } = [];
}

/// A card that a member has asked the others for.
internal sealed class Wish
{
    public long Player { get; init; }
    public int Card { get; init; }
    public long Since { get; init; }
    public List<long> Givers { get; init; } = [];
}
