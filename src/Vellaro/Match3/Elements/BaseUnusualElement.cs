namespace Vellaro.Match3.Tools;

/// <summary>The battle's one special element: pieces or covers chosen by the server. It works through the board's signals and draws
/// only from the battle's generator, in the same order on both devices.</summary>
public abstract class BaseUnusualElement
{
    public UnusualData UnusualData = null!;
    public LevelPresenter LevelPresenter = null!;
    public GridPresenter GridPresenter = null!;
    public CellPresenter CellPresenter = null!;
    public ItemPresenter ItemPresenter = null!;
    public UnusualType UnusualType;
    public CellType CellType;
    public CoverType CoverType;
    public int Row;
    public int Col;
    public int IdCounter;

    /// <summary>True until the board first comes to rest.</summary>
    public bool InitialEnter = true;

    public virtual void Init()
    {
        UnusualData = NetService.Instance.UnusualData!;
        LevelPresenter = Match3Controller.Instance!.LevelPresenter;
        GridPresenter = LevelPresenter.GridPresenter;
        CellPresenter = LevelPresenter.CellPresenter;
        ItemPresenter = LevelPresenter.ItemPresenter;
        (Row, Col, IdCounter, InitialEnter) = (0, 0, 0, true);
        SignalBus.OnDropNoneStateDone -= OnDropNoneStateDone;
        SignalBus.OnDropNoneStateDone += OnDropNoneStateDone;
    }

    public virtual void Release()
    {
        SignalBus.OnPreStart = null;
        SignalBus.OnDropNoneStateDone -= OnDropNoneStateDone;
        (Row, Col, IdCounter, InitialEnter) = (0, 0, 0, true);
    }

    /// <summary>For scripts to implement.</summary>
    public virtual void CheckCreate() { }

    /// <summary>Includes waiting pieces.</summary>
    public virtual int FindItemCount(ItemType itemType) => ItemPresenter.Items.Count(i => !i.IsExploding && i.ItemType == itemType);
    public virtual int FindItemCoverCount() => ItemPresenter.Items.Count(i => i.Cover?.CoverType == CoverType);
    public virtual int FindCellCount() => GridPresenter.TotalCells.Count(c => c.CellType == CellType);
    public virtual int FindCellCoverCount() => GridPresenter.TotalCells.Count(c => c.Cover?.CoverType == CoverType);

    public void OnDropNoneStateDone() => InitialEnter = false;

    public List<T> GetRandomItems<T>(List<T> arr, int count)
    {
        var left = new List<T>(arr);
        var picked = new List<T>();
        while (picked.Count < count && left.Count > 0)
        {
            var at = RandomTool.Next(left.Count);
            picked.Add(left[at]);
            left.RemoveAt(at);
        }
        return picked;
    }

    public T? GetRandomItem<T>(List<T> arr) => arr.Count == 0 ? default : arr[RandomTool.Next(arr.Count)];

    /// <summary>How many to add: a random number up to the maximum, but never fewer than the minimum.</summary>
    protected int DrawMissing(int existing)
    {
        var successes = WaitingPieces.DrawSuccesses(UnusualData.max - existing, UnusualData.ratio);
        return Math.Max(successes, UnusualData.min - existing);
    }

    /// <summary>A pre-created piece, the cell above which it waits, and its position in the queue.</summary>
    public class CommonMatchItem
    {
        public ItemView ItemView = null!;
        public CellView CellView = null!;
        public int Index;
    }
}
