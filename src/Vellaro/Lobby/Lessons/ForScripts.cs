namespace Vellaro.Match3.Views;

// No template uses these, but scripts may.

public class EllipseShaderController() : RoundHoleMask("EllipseHole", 0.6f)
{
    [Field] private float _ellipse = 10f;

    public void Close() => Draw(Vector2.Zero);

    /// <summary>Left for scripts to fill in.</summary>
    public void InitCorners() { }

    protected override void Place(UIRect at)
    {
        InitCorners();
        Hole.SetVector("_Center", new Vector4(MiddleOf(at), 0f, 0f));
        Hole.SetFloat("_Ellipse", _ellipse);
        Draw(SizeOf(at));
    }

    private void Draw(Vector2 size)
    {
        Hole.SetFloat("_Width", size.X);
        Hole.SetFloat("_Height", size.Y);
    }
}

/// <summary>Implemented entirely in its script.</summary>
public class UITutorialMainPageView : MonoBase;
