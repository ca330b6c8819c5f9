namespace Vellaro.Match3.Views;

// No template uses these, but scripts may.

/// <summary>Its dots are known in advance, and its script opens the first page.</summary>
public class UILadderPageControll : SnapPages
{
    public override void Init()
    {
        bottomToggle.OrNone()?.Init();
        LayOut();
    }
}
