namespace Vellaro.Match3.Views;

/// <summary>The contents of a reward; closes as soon as the finger drags. A mouse may move slightly.</summary>
public class CommonRewardTips : MonoBase
{
    private const float MousePixels = 20f;

    private Vector2 lastPos;
    private bool isMouseDown;

    protected override void OnUpdate()
    {
        if (Pointer.Press is { Phase: TouchPhase.Began } press)
            (lastPos, isMouseDown) = (press.Position, true);
        isMouseDown &= Pointer.IsDown;
        if (isMouseDown && Vector2.Distance(Pointer.Position, lastPos) > MousePixels || Pointer.Touches is [{ Phase: TouchPhase.Moved }, ..])
            CallLua("Close");
    }
}
