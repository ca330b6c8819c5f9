/*
 * Maps each special piece and cover to the cells it reaches, as functions that run anew for the
 * cell they are given. `ChainWave` looks up the type, calls `Draw` as often as `Draws` says, adds
 * the `Fixed` cells and merges `Kinds` into the wave, from which `WaveTimes` gets the wait. A type
 * without an entry reaches nothing. Covers, the puffer and the white piece must have a `Fixed`
 * function, because `AddCover` and `AddByRule` call it without a check and don't draw.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>What a special piece reaches when it goes off: cells that follow from the board, and cells that are drawn.</summary>
internal sealed record SpecialArea(WaveKinds Kinds, Func<CellView, IEnumerable<CellView>>? Fixed = null, Draw? Draw = null, int Draws = 1)
{
    /// <summary>Only matches set it off. Skills and perks blow it up like a plain piece.</summary>
    public bool IsRare { get; init; }

    /// <summary>Reaches even the pieces that other blasts leave alone.</summary>
    public bool SparesNone { get; init; }
}

/// <summary>Draws cells from the battle's generator. `Usual` is their average number.</summary>
internal sealed record Draw(Func<CellView, List<CellView>> Cells, Func<BattleDatas, double> Usual);

/// <summary>Everything that special pieces and covers reach. The chain reaction and the computer's forecast both read it.</summary>
internal static class SpecialAreas
{
    /// <summary>
    /// The draws must stay above `Pieces`: static fields are set in the order of the text, and an
    /// entry built earlier would hold null and draw nothing. The cell is ignored here, as lightning
    /// strikes regardless of position. With a minimum of 3 and a maximum of 6 the counts are 3, 4
    /// and 5, so `Middle` gives (3 + 6 - 1) / 2 = 4.
    /// </summary>
    private static readonly Draw Lightning = new(_ => Match3Util.GetLightning(), c => Middle(c.LightningCountMin, c.LightningCountMax));
    private static readonly Draw Monster = new(Match3Util.GetMonsterRandoms, c => Middle(c.MonsterCountMin, c.MonsterCountMax));
    /// <summary>
    /// The number of cells has no range here, so the setting itself serves as the average.
    /// </summary>
    private static readonly Draw Shield = new(Match3Util.GetShieldCells, c => c.ShieldCount);

    /// <summary>
    /// `DoubleLightning` draws twice, and the two draws may share cells. Where an entry has a fixed
    /// part too, `Union` removes such repeats; otherwise they stay in the area, and `Spread` lists
    /// each cell once. Entries that combine kinds, such as `BombCross`, set both flags, so the wave
    /// counts as having met both.
    /// </summary>
    public static readonly Dictionary<ItemType, SpecialArea> Pieces = new()
    {
        [ItemType.Bomb] = new(WaveKinds.Bomb, Match3Util.GetBombSquare),
        [ItemType.HRocket] = new(WaveKinds.Rocket, Match3Util.GetRowCells),
        [ItemType.VRocket] = new(WaveKinds.Rocket, Match3Util.GetColumnCells),
        [ItemType.HVRocket] = new(WaveKinds.Rocket, ColumnThenRow),
        [ItemType.DoubleBomb] = new(WaveKinds.Bomb, Match3Util.GetDoubleBombSquare),
        [ItemType.HRocketBomb] = new(WaveKinds.Bomb, c => Match3Util.GetBombSquare(c).Union(Match3Util.GetRowCells(c))),
        [ItemType.VRocketBomb] = new(WaveKinds.Bomb, c => Match3Util.GetBombSquare(c).Union(Match3Util.GetColumnCells(c))),
        [ItemType.Cross] = new(WaveKinds.Cross, Cross),
        [ItemType.DoubleCross] = new(WaveKinds.Cross, Match3Util.Get3CrossCells),
        [ItemType.HVRocketCross] = new(WaveKinds.Cross, Match3Util.Get3CrossCells),
        [ItemType.BombCross] = new(WaveKinds.Cross | WaveKinds.Bomb, c => Match3Util.GetBombSquare(c).Union(Cross(c))),
        [ItemType.Lightning] = new(WaveKinds.Lightning, null, Lightning),
        [ItemType.DoubleLightning] = new(WaveKinds.Lightning, null, Lightning, 2),
        [ItemType.HRocketLightning] = new(WaveKinds.Lightning, Match3Util.GetRowCells, Lightning),
        [ItemType.VRocketLightning] = new(WaveKinds.Lightning, Match3Util.GetColumnCells, Lightning),
        [ItemType.BombLightning] = new(WaveKinds.Lightning, Match3Util.GetBombSquare, Lightning),
        [ItemType.LightningCross] = new(WaveKinds.Lightning | WaveKinds.Cross, Cross, Lightning),
        [ItemType.Monster] = new(WaveKinds.Monster, null, Monster),
        [ItemType.Arrow] = new(WaveKinds.Arrow, Match3Util.GetArrowCells),
        [ItemType.Skull] = new(WaveKinds.Skull, Match3Util.GetSkullCells) { SparesNone = true },
        [ItemType.Mushroom] = new(WaveKinds.Mushroom, Match3Util.GetMushroomSameColor) { SparesNone = true },
        [ItemType.MusicalNote] = new(WaveKinds.MusicalNote, Match3Util.GetMusicalNoteExplodeCells),
        [ItemType.Diamond] = new(WaveKinds.Diamond, Match3Util.GetMushroomSameColor),
        [ItemType.Puffer] = new(WaveKinds.None, Match3Util.GetPufferSquare) { IsRare = true, SparesNone = true },
        [ItemType.WhitePiece] = new(WaveKinds.Skull, ColumnThenRow) { IsRare = true },
        [ItemType.Shield] = new(WaveKinds.Shield, null, Shield) { IsRare = true },
        // A bat does what its partner would have done, from the partner's position.
        [ItemType.BatNormal] = Bat(c => Match3Util.GetAllSameColorCells(c.CurrentGrid!, c.MatchItem)),
        [ItemType.BatBomb] = Bat(c => Match3Util.GetBombSquare(Partner(c))),
        [ItemType.BatHRocket] = Bat(c => Match3Util.GetRowCells(Partner(c))),
        [ItemType.BatVRocket] = Bat(c => Match3Util.GetColumnCells(Partner(c))),
        [ItemType.BatLightning] = Bat(null, Lightning),
        [ItemType.BatArrow] = Bat(c => Match3Util.GetArrowCells(Partner(c))),
        [ItemType.BatBean] = Bat(c => Match3Util.GetBatBeanCells(c.CurrentGrid!, c.MatchItem)),
        [ItemType.BatMusicalNote] = Bat(c => Match3Util.GetMusicalNoteExplodeCells(Partner(c))),
    };

    /// <summary>What covers on cells and on pieces add to that.</summary>
    public static readonly Dictionary<CoverType, SpecialArea> Covers = new()
    {
        [CoverType.Rainbow] = new(WaveKinds.Rainbow, Match3Util.GetRainbowCells),
        [CoverType.CatPaw] = new(WaveKinds.CatPaw, Match3Util.GetCatPawCells) { IsRare = true },
        [CoverType.Dust] = new(WaveKinds.Dust, _ => Match3Util.GetDustPolluteCells()) { IsRare = true },
        [CoverType.DogBone] = new(WaveKinds.Mushroom, Match3Util.GetMushroomSameColor) { IsRare = true },
        [CoverType.Sonic] = new(WaveKinds.Sonic, Match3Util.GetSonicCells) { IsRare = true },
    };

    /// <summary>
    /// Marks each bat as rare, so a plain wave passes over it. The area may be null only if there
    /// is a draw, as for `BatLightning`.
    /// </summary>
    private static SpecialArea Bat(Func<CellView, IEnumerable<CellView>>? area, Draw? draw = null) => new(WaveKinds.Bat, area, draw) { IsRare = true };
    /// <summary>
    /// Goes from the piece in the cell to its trigger and on to the trigger's cell. If any link is
    /// missing, the bat's own cell is used. Bats that go by the piece's own data, such as
    /// `BatNormal`, don't need this.
    /// </summary>
    private static CellView Partner(CellView cell) => cell.MatchItem?.TriggerItem?.Cell ?? cell;
    /// <summary>
    /// Gives the call the single parameter that the table's delegate expects.
    /// </summary>
    private static List<CellView> Cross(CellView cell) => Match3Util.GetCrossCells(cell, null);
    /// <summary>
    /// `Union` drops the cell where both lines cross: a column of 8 and a row of 8 give 15 cells.
    /// It is evaluated only when read, which `Spare` does once by copying it into a list.
    /// </summary>
    private static IEnumerable<CellView> ColumnThenRow(CellView cell) => Match3Util.GetColumnCells(cell).Union(Match3Util.GetRowCells(cell));

    /// <summary>The highest number is never drawn.</summary>
    private static double Middle(int min, int max) => min == max ? min : (min + max - 1) / 2.0;
}
