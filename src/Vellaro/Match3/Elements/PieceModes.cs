namespace Vellaro.Match3.Tools;

/// <summary>Adds special pieces of one kind to the falling ones: exactly the minimum at first, later more at random.</summary>
public abstract class PieceMode(ItemType itemType, Action<Func<Combo, int>?> setSlot) : FlagMode(setSlot)
{
    private bool _isFirstSpawn = true;

    public override void Init(ModeData modeData)
    {
        base.Init(modeData);
        SignalBus.OnPreItemDrop += OnPreItemDrop;
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnPreItemDrop -= OnPreItemDrop;
    }

    public virtual int FindItemCount(ItemType type) => ItemPresenter.Items.Count(i => !i.IsExploding && i.ItemType == type);

    public void OnPreItemDrop(List<CellView> startCells)
    {
        var existing = FindItemCount(itemType);
        var successes = WaitingPieces.DrawSuccesses(ModeData.max - existing, ModeData.ratio);
        var count = _isFirstSpawn ? ModeData.min : Math.Max(successes, ModeData.min - existing);
        _isFirstSpawn = false;
        if (count < 1)
            return;
        foreach (var old in TansyTools.Instance.GetSyncRandomItems(WaitingPieces.Find(startCells, IsFit), count))
            WaitingPieces.Replace(
                old, ItemPresenter.CreateStartColorItem(old.CellView, itemType, old.ItemView.ColorType, Direction.None));
    }

    protected virtual bool IsFit(ItemView item) => item is { ItemType: ItemType.NormalColor, Cover: null };
}

public class ModeBombing() : PieceMode(ItemType.Bomb, slot => SignalBus.OnModeBombing = slot);

/// <summary>Pieces of the two sides' colours are left alone.</summary>
public class ModeButterflyEffect() : PieceMode(ItemType.Butterfly, slot => SignalBus.OnModeButterflyEffect = slot)
{
    protected override bool IsFit(ItemView item) => base.IsFit(item) && item.ColorType is not (ColorType.Color1 or ColorType.Color2);
}

/// <summary>Keeps the number of diamonds at its maximum. Those in the first fill keep the colours of the pieces they replace.</summary>
public class ModeColorDiamonds : BaseModeElement
{
    private readonly List<ColorType> _colorList = [ColorType.Color3, ColorType.Color4, ColorType.Color5, ColorType.Color6];

    public override void Init(ModeData modeData)
    {
        base.Init(modeData);
        SignalBus.OnStartCellsInited += OnStartCellsInited;
        SignalBus.OnPreItemDrop += OnPreItemDrop;
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnStartCellsInited -= OnStartCellsInited;
        SignalBus.OnPreItemDrop -= OnPreItemDrop;
    }

    public void OnStartCellsInited(List<CellView> startCells) => BeginChange2Diamond(startCells, old => old.ColorType);
    public void OnPreItemDrop(List<CellView> startCells) => BeginChange2Diamond(startCells, _ => GetRandomDiamondType());

    /// <summary>One of the battle's colours: nobody could match any other.</summary>
    public ColorType GetRandomDiamondType() =>
        _colorList[RandomTool.Range(0, Math.Clamp(BattleInfo.InitInfo.colorNum - 2, 1, _colorList.Count))];
    public int FindDiamondsCount() => ItemPresenter.Items.Count(i => i is { ItemType: ItemType.Diamond, IsExploding: false });

    private void BeginChange2Diamond(List<CellView> startCells, Func<ItemView, ColorType> chooseColour)
    {
        var missing = ModeData.max - FindDiamondsCount();
        if (missing < 1)
            return;
        var candidates = WaitingPieces.Find(startCells, i => _colorList.Contains(i.ColorType));
        foreach (var old in TansyTools.Instance.GetSyncRandomItems(candidates, missing))
            WaitingPieces.Replace(old, ItemPresenter.CreateDiamondItem(chooseColour(old.ItemView), old.ItemView.Position));
    }
}

/// <summary>Shows which pieces are green; scripts decide what they are worth.</summary>
public class ModeGreenBest() : FlagMode(slot => SignalBus.OnModeGreenBest = slot)
{
    public override void Init(ModeData modeData)
    {
        base.Init(modeData);
        SignalBus.OnPreItemDrop += OnPreItemDrop;
        SignalBus.OnItemSimpleCreate += OnItemSimpleCreate;
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnPreItemDrop -= OnPreItemDrop;
        SignalBus.OnItemSimpleCreate -= OnItemSimpleCreate;
    }

    public void OnPreItemDrop(List<CellView> startCells) => startCells.ForEach(start => start.PrecreateItems?.ForEach(Mark));
    public void OnItemSimpleCreate(CellView cell) => Mark(cell.MatchItem);

    private static void Mark(ItemView? item)
    {
        if (item is not { ColorType: ColorType.Color3, Cover: null, FXParticleLight: null, transform: { Exists: true } piece })
            return;
        item.FXParticleLight = BattleResourceLoader.Instance.InstantiateFX(FXType.FX_Mode421_Green, Vector3.Zero, Vector3.Zero, piece);
        if (item.FXParticleLight.Alive())
            item.FXParticleLight.Transform.LocalPosition = Vector3.Zero;
    }
}
