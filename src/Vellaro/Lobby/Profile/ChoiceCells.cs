namespace Vellaro.Match3.Views;

/// <summary>One of the pictures or flags that a player can choose; highlighted while its entry is selected.</summary>
public abstract class UIChoiceCellItemView : MonoBase
{
    [Field] public SceneObject? container, _selectionPanel, _selectLight;

    public ChangeAvataData? _data;
    public Action<UIChoiceCellItemView>? OnSelect;

    /// <summary>The entry's index in the whole list.</summary>
    public int DataIndex { get; private set; }

    /// <summary>Without an entry the cell stays empty.</summary>
    public void SetData(int dataIndex, ChangeAvataData? data, Action<UIChoiceCellItemView>? selected)
    {
        OnSelect = selected;
        Show(container, data != null);
        // Cells are reused: stop listening to the previous entry.
        _data?.selectedChanged -= SelectedChanged;
        (DataIndex, _data) = (dataIndex, data);
        if (data == null)
            return;
        data.selectedChanged += SelectedChanged;
        ShowPicture(data);
        SelectedChanged(data.Selected);
    }

    public void SelectedChanged(bool isSelected) => Show(_selectLight, isSelected);

    public void OnSelected()
    {
        if (!CanSelect)
            return;
        VLDebug.Log($"click{DataIndex}");
        OnSelect?.Invoke(this);
    }

    protected virtual bool CanSelect => true;
    protected abstract void ShowPicture(ChangeAvataData data);

    protected override void OnCreated()
    {
        base.OnCreated();
        if (GetComponent<Button>() is { } button)
            button.Clicked += OnSelected;
    }

    protected override void OnDestroyed()
    {
        _data?.selectedChanged -= SelectedChanged;
        base.OnDestroyed();
    }

    private static void Show(SceneObject? part, bool isShown)
    {
        if (part.Alive())
            part.SetActive(isShown);
    }
}

public class UIAvataCellItemView : UIChoiceCellItemView
{
    [Field] public Image? _avataPanel;

    private static Sprite? SocialPicture => HttpService.Instance.UserFBIcon;

    /// <summary>The first entry is the social account's picture, if there is one.</summary>
    protected override bool CanSelect => _data?.avataConfig is not { id: 0 } || SocialPicture != null;

    protected override void ShowPicture(ChangeAvataData data)
    {
        if (_avataPanel.Alive())
            _avataPanel.Sprite = DataIndex == 0 && SocialPicture is { } own ? own
                : ConfigResourceLoader.Instance.GetUserLocalIconImage(data.avataConfig?.avataIcon ?? "");
    }
}

public class UIFlagCellItemView : UIChoiceCellItemView
{
    [Field] public Image? _flagPanel;

    protected override void ShowPicture(ChangeAvataData data)
    {
        if (_flagPanel.Alive())
            _flagPanel.Sprite = ConfigResourceLoader.Instance.GetCountryFlagSprite(data.flagConfig?.flag);
    }
}

/// <summary>A row of such cells.</summary>
public abstract class UIChoiceCells<TCell> : ListCellView where TCell : UIChoiceCellItemView
{
    [Field] public TCell?[] rowCellViews = [];

    public void SetData(List<ChangeAvataData> data, int startingIndex, Action<UIChoiceCellItemView>? selected)
    {
        foreach (var (i, cell) in rowCellViews.Index())
            cell?.SetData(startingIndex + i, startingIndex + i < data.Count ? data[startingIndex + i] : null, selected);
    }
}

public class UIAvataCells : UIChoiceCells<UIAvataCellItemView>;
public class UIFlagCellIs : UIChoiceCells<UIFlagCellItemView>;

/// <summary>All available choices, in rows.</summary>
public class UIChangeAvataView : MonoBase
{
    [Field] public Orrin.ScrollView? scroller;
    [Field] public UIAvataCells? cellViewPrefab;
    [Field] public int numberOfCellsPerRow = 4;

    public List<ChangeAvataData>? _data;
    public Action<ChangeAvataData>? OnClickAvata;
    public bool IsFirestOpen;
}

public class UIChangeFlagView : MonoBase
{
    [Field] public Orrin.ScrollView? scroller;
    [Field] public UIFlagCellIs? cellViewPrefab;
    [Field] public int numberOfCellsPerRow = 5;

    public List<ChangeAvataData>? _data;
    public Action<ChangeAvataData>? OnClickFalg;
    public bool IsFirestOpen;
}
