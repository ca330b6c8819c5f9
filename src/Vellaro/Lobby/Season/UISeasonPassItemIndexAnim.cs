namespace Vellaro.Match3.Tools;

// No template uses this, but scripts may.

/// <summary>The number of a step in the season pass, lit once it is reached.</summary>
public class UISeasonPassItemIndexAnim : Component
{
    [Field] private Animator? _indexAnim;
    [Field] private SceneObject? indexLight;

    public void UnlockShow()
    {
        _indexAnim.OrNone()?.SetBool("show", true);
        _indexAnim.OrNone()?.SetTrigger("set");
    }

    // Called from the animation.
    public void finishAinm() => indexLight.OrNone()?.SetActive(true);
    public void closeMashAinm() => indexLight.OrNone()?.SetActive(false);
}
