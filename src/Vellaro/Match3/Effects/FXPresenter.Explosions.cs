using Vellaro.Match3.Effects;

namespace Vellaro.Match3.Presenters;

/// <summary>Explosions, and the marks on pieces that are about to explode.</summary>
public partial class FXPresenter
{
    private const float Across = -90f;
    private const float BlastSeconds = 1.2f;

    /// <summary>The blast of two bombs reaches one cell further on every side.</summary>
    private static readonly Vector3 FarReach = new(1.6f, 1.6f, 1f);

    /// <summary>The parts of a piece's explosion, besides the burst in its colour.</summary>
    private enum Part
    {
        Burst,
        Bomb,
        TwoBombs,
        Row,
        Column,
        Lightning,
        Cross,
    }

    /// <summary>The main effect comes first. Pieces not listed here burst in their colour and leave a residue.</summary>
    private static readonly Dictionary<ItemType, Part[]> Explosions = new()
    {
        [ItemType.Bomb] = [Part.Bomb],
        [ItemType.DoubleBomb] = [Part.TwoBombs],
        [ItemType.HRocket] = [Part.Row],
        [ItemType.VRocket] = [Part.Column],
        [ItemType.Lightning] = [Part.Lightning],
        [ItemType.DoubleLightning] = [Part.Lightning],
        [ItemType.HVRocket] = [Part.Row, Part.Column],
        [ItemType.Cross] = [Part.Row, Part.Column],
        [ItemType.HRocketLightning] = [Part.Row, Part.Lightning],
        [ItemType.VRocketLightning] = [Part.Column, Part.Lightning],
        [ItemType.HRocketBomb] = [Part.Row, Part.Bomb],
        [ItemType.VRocketBomb] = [Part.Column, Part.Bomb],
        [ItemType.BombLightning] = [Part.Bomb, Part.Lightning],
        [ItemType.DoubleCross] = [Part.Row, Part.Cross],
        [ItemType.HVRocketCross] = [Part.Row, Part.Cross],
        [ItemType.BombCross] = [Part.Row, Part.Column, Part.Bomb],
        [ItemType.LightningCross] = [Part.Row, Part.Column, Part.Lightning],
        [ItemType.Treasure] = [],
        [ItemType.ChineseBrush] = [],
        [ItemType.Compass] = [],
    };

    private static readonly Part[] Plain = [Part.Burst];

    public void ShowExplode(ItemView item)
    {
        if (item.Cell is not { } cell)
            return;
        var parts = Explosions.GetValueOrDefault(item.ItemType, Plain);
        if (parts.Length == 0)
            return;
        foreach (var extra in parts.AsSpan(1))
            ShowPart(extra, cell, item.ColorType, BlastSeconds);
        if (item.IsExplodeFX)
            return;
        ShowPart(parts[0], cell, item.ColorType, parts[0] == Part.Lightning ? 1f : BlastSeconds);
        var isLeader = _netService.IsLeader;
        SpawnFor(ColourFamily.Burst.Of(item.ColorType, isLeader), cell.Position, 1f);
        if (parts[0] == Part.Burst)
            SpawnFor(ColourFamily.Residue.Of(item.ColorType, isLeader), cell.Position, 3f);
    }

    public void ShowPreExplode(ItemView? item)
    {
        if (item is not { ItemType: not ItemType.Lightning, IsExplodeFX: false, PreExplodeFX: null })
            return;
        if (Spawn(FXType.FX_PreExplode, item.Position) is not { } mark)
            return;
        mark.GetComponent<ClipPlayer>()?.Play("Default");
        item.PreExplodeFX = mark;
    }

    public void HidePreExplode(ItemView? item)
    {
        if (item is not { IsExplodeFX: false, PreExplodeFX: { } mark })
            return;
        mark.GetComponent<ClipPlayer>()?.Play("Hide");
        item.PreExplodeFX = null;
        Later(0.25f, () => RemoveFX(mark));
    }

    private FXType ColorToBombFxType(ColorType color) => ColourFamily.Bomb.Of(color, _netService.IsLeader);

    private void ShowPart(Part part, CellView cell, ColorType color, float seconds)
    {
        switch (part)
        {
            case Part.Bomb:
                SpawnFor(ColorToBombFxType(color), cell.Position, seconds);
                break;
            case Part.TwoBombs:
                if (SpawnFor(ColorToBombFxType(color), cell.Position, seconds) is { } blast)
                    blast.Transform.LocalScale = FarReach;
                break;
            case Part.Row:
                ShowRow(cell, cell.Y, seconds);
                break;
            case Part.Column:
                ShowColumn(cell, cell.X, seconds);
                break;
            case Part.Lightning:
                SpawnFor(FXType.FX_Lightning, cell.Position, seconds);
                break;
            case Part.Cross:
                AddDoubleCrossExtraFX(cell, seconds);
                break;
        }
    }

    /// <summary>Adds beams over the neighbouring rows and columns.</summary>
    private void AddDoubleCrossExtraFX(CellView cell, float duration)
    {
        var grid = _levelPresenter!.GridPresenter;
        ShowColumn(cell, cell.X, duration);
        foreach (var (dx, dy) in (ReadOnlySpan<(int, int)>)[(-1, 0), (0, -1), (1, 0), (0, 1)])
        {
            if (grid[cell.X + dx, cell.Y + dy] == null)
                continue;
            if (dx != 0)
                ShowColumn(cell, cell.X + dx, duration);
            else
                ShowRow(cell, cell.Y + dy, duration);
        }
    }

    private void ShowRow(CellView rocket, int y, float seconds)
    {
        var grid = _levelPresenter!.GridPresenter;
        if (grid[grid.Width / 2, y] is { } middle)
            Launch(FXType.FX_HRocket, middle.Position, middle.Position with { X = rocket.Position.X }, seconds, Across);
    }

    private void ShowColumn(CellView rocket, int x, float seconds)
    {
        var grid = _levelPresenter!.GridPresenter;
        if (grid[x, grid.Height / 2] is { } middle)
            Launch(FXType.FX_VRocket, middle.Position, middle.Position with { Y = rocket.Position.Y }, seconds, 0f);
    }

    /// <summary>The effect covers the whole line; the flight starts from the rocket's place on it.</summary>
    private void Launch(FXType type, Vector3 middle, Vector3 start, float seconds, float turn)
    {
        if (SpawnFor(type, middle, seconds, turn)?.Transform.Find("flight") is { } flight)
            flight.Position = start;
    }
}
