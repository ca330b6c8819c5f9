namespace Vellaro.Match3.Views;

/// What a window for a new name is opened for.
public enum ChangeNameType
{
    None,
}

/// From where a team's window is opened.
public enum TeamInfoType
{
    None,
}

/// One book on the stickers' shelf.
public class UIStickersBookItem
{
    public Image? _bookImage;
    public Image? _bookCoverImage;
    public Label? _bookLockText;
    public SceneObject? _strickerCount;
    public Label? _strickerCountText;
    public SceneObject? _completeObj;
    public SceneObject? _progObj;
    public Label? _progText;
    public Label? _monthsText;
    public Button? _bookBtn;
    public ClipPlayer? _bookAnim;
    public SceneObject? gameObject;
    public Transform? transform;
}
