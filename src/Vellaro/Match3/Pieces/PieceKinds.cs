namespace Vellaro.Match3;

/// The view of each kind of piece. Kinds created only by merges have none: an existing piece takes them on.
internal static class PieceKinds
{
    private static readonly Dictionary<ItemType, Func<ItemView>> Views = new()
    {
        [ItemType.NormalColor] = () => new ColorItemView(),
        [ItemType.Bomb] = () => new BombItemView(),
        [ItemType.HRocket] = () => new HRocketItemView(),
        [ItemType.VRocket] = () => new VRocketItemView(),
        [ItemType.Lightning] = () => new LightningItemView(),
        [ItemType.Crown] = () => new CrownItemView(),
        [ItemType.Treasure] = () => new TreasureItemView(),
        [ItemType.Monster] = () => new MonsterItemView(),
        [ItemType.Bean] = () => new BeanItemView(),
        [ItemType.Crystal] = () => new CrystalItemView(),
        [ItemType.Arrow] = () => new ArrowItemView(),
        [ItemType.Skull] = () => new SkullItemView(),
        [ItemType.Mushroom] = () => new MushroomItemView(),
        [ItemType.Bomberman] = () => new BombermanItemView(),
        [ItemType.Butterfly] = () => new ButterflyItemView(),
        [ItemType.MusicalNote] = () => new MusicalNoteItemView(),
        [ItemType.Conch] = () => new ConchItemView(),
        [ItemType.Cuttlefish] = () => new CuttlefishItemView(),
        [ItemType.Puffer] = () => new PufferItemView(),
        [ItemType.Diamond] = () => new DiamondItemView(),
        [ItemType.Bat] = () => new BatItemView(),
        [ItemType.Soccer] = () => new SoccerItemView(),
        [ItemType.ChineseBrush] = () => new ChineseBrushItemView(),
        [ItemType.WhitePiece] = () => new WhitePieceItemView(),
        [ItemType.FairyBean] = () => new FairyBeanItemView(),
        [ItemType.Shield] = () => new ShieldItemView(),
        [ItemType.Compass] = () => new CompassItemView(),
        [ItemType.Cross] = () => new CrossItemView(),
        [ItemType.SandClock] = () => new SandClockItemView(),
    };

    public static ItemView Create(ItemType type) => Views.TryGetValue(type, out var make)
        ? make()
        : throw new ArgumentOutOfRangeException(nameof(type), type, "No piece of this kind can stand on the board.");
}
