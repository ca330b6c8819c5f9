/*
 * Groups the objects of one book as a plain class, not a component, so gameObject and transform
 * are ordinary fields that its creator must fill.
 */
namespace Vellaro.Match3.Views;

/// <summary>One book on the stickers' shelf.</summary>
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
