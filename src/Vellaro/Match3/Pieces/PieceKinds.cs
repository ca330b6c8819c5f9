namespace Vellaro.Match3;

/// <summary>The kinds of piece that can stand on the board: the view of each, and the colours that it comes in. Kinds created only by
/// merges are missing, as an existing piece takes them on.</summary>
internal static class PieceKinds
{
    /// <summary>The first colour that has a template of its own: all have, all but the two sides' have, or one template serves all
    /// colours.</summary>
    private const int Coloured = 1, Neutral = 3, Plain = 0;
    private const int LastColour = 6;

    private static readonly Dictionary<ItemType, (Func<ItemView> Make, int FirstColour)> Kinds = new()
    {
        [ItemType.NormalColor] = (() => new ColorItemView(), Coloured),
        [ItemType.Bomb] = (() => new BombItemView(), Coloured),
        [ItemType.HRocket] = (() => new HRocketItemView(), Coloured),
        [ItemType.VRocket] = (() => new VRocketItemView(), Coloured),
        [ItemType.Lightning] = (() => new LightningItemView(), Coloured),
        [ItemType.Crown] = (() => new CrownItemView(), Plain),
        [ItemType.Treasure] = (() => new TreasureItemView(), Plain),
        [ItemType.Monster] = (() => new MonsterItemView(), Plain),
        [ItemType.Bean] = (() => new BeanItemView(), Plain),
        [ItemType.Crystal] = (() => new CrystalItemView(), Plain),
        [ItemType.Arrow] = (() => new ArrowItemView(), Coloured),
        [ItemType.Skull] = (() => new SkullItemView(), Neutral),
        [ItemType.Mushroom] = (() => new MushroomItemView(), Coloured),
        [ItemType.Bomberman] = (() => new BombermanItemView(), Plain),
        [ItemType.Butterfly] = (() => new ButterflyItemView(), Coloured),
        [ItemType.MusicalNote] = (() => new MusicalNoteItemView(), Coloured),
        [ItemType.Conch] = (() => new ConchItemView(), Plain),
        [ItemType.Cuttlefish] = (() => new CuttlefishItemView(), Plain),
        [ItemType.Puffer] = (() => new PufferItemView(), Plain),
        [ItemType.Diamond] = (() => new DiamondItemView(), Neutral),
        [ItemType.Bat] = (() => new BatItemView(), Plain),
        [ItemType.Soccer] = (() => new SoccerItemView(), Plain),
        [ItemType.ChineseBrush] = (() => new ChineseBrushItemView(), Plain),
        [ItemType.WhitePiece] = (() => new WhitePieceItemView(), Plain),
        [ItemType.FairyBean] = (() => new FairyBeanItemView(), Plain),
        [ItemType.Shield] = (() => new ShieldItemView(), Neutral),
        [ItemType.Compass] = (() => new CompassItemView(), Plain),
        [ItemType.Cross] = (() => new CrossItemView(), Coloured),
        [ItemType.SandClock] = (() => new SandClockItemView(), Coloured),
    };

    /// <summary>By colour, where 0 is none.</summary>
    private static readonly Dictionary<ItemType, string?[]> Templates = Kinds.ToDictionary(kind => kind.Key, kind => NameTemplates(kind.Key, kind.Value.FirstColour));

    public static ItemView Create(ItemType type) => Kinds.TryGetValue(type, out var kind)
        ? kind.Make()
        : throw new ArgumentOutOfRangeException(nameof(type), type, "No piece of this kind can stand on the board.");

    /// <summary>The name of its template in BattleItems2 for this colour; null if there is none.</summary>
    public static string? TemplateOf(ItemType type, int colour) => Templates.GetValueOrDefault(type)?[colour];

    public static IEnumerable<string> TemplatesOf(ItemType type) => Templates[type].OfType<string>().Distinct();

    private static string?[] NameTemplates(ItemType type, int firstColour)
    {
        var name = type == ItemType.NormalColor ? "Item" : $"Item{type}";
        return [.. Enumerable.Range(0, LastColour + 1).Select(colour => firstColour == Plain ? name : colour >= firstColour ? name + colour : null)];
    }
}
