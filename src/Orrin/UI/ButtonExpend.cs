namespace Orrin;

/// <summary>A button that greys out with everything on it while it is disabled.</summary>
public class ButtonExpend : Button
{
    [Field] private Material? m_grayMaterial;

    public Material? GrayMaterial
    {
        get => m_grayMaterial;
        set
        {
            if (m_grayMaterial == value)
                return;
            m_grayMaterial = value;
            OnStateChanged(State);
        }
    }

    protected override void OnStateChanged(ButtonState state)
    {
        if (!Object.ActiveInHierarchy)
            return;
        var material = state == ButtonState.Disabled ? m_grayMaterial : null;
        if ((Target.OrNone() ?? Rect?.Graphic) is { } target)
        {
            target.MaterialOverride = material;
            foreach (var image in target.Object.GetComponentsInChildren<Image>())
                image.MaterialOverride = material;
        }
        base.OnStateChanged(state);
    }
}
