/*
 * Turns each change of address into a call of LoadImage, and makes the same call on creation so
 * that an address stored in the field is requested too. Setting the same address again does not
 * reload.
 */
namespace ZEPHEngine.UI;

/// <summary>A raw image addressed by text; scripts supply the loading. Without a texture it draws nothing.</summary>
public class UIRawImage : RawImage
{
    [Field] private string m_ImageAddress = "";
    [Field] private bool m_IsSetNativeSize = true;

    public string ImageAddress
    {
        get => m_ImageAddress;
        set
        {
            if (m_ImageAddress == value)
                return;
            m_ImageAddress = value;
            LoadImage();
        }
    }

    public bool IsSetNativeSize
    {
        get => m_IsSetNativeSize;
        set
        {
            if (m_IsSetNativeSize == value)
                return;
            m_IsSetNativeSize = value;
            // Without a texture there is no size to take, so the new value is only stored.
            if (Texture != null)
                SetNativeSize();
        }
    }

    // Scripts fill these two.
    public void LoadImage() { }
    public void OnLoadComplete(string address, object? asset, object? userData) { }

    protected override void OnCreated()
    {
        base.OnCreated();
        // This runs for an empty address as well, so the loading has to cope with one.
        LoadImage();
    }

    protected override void Paint(Painter painter)
    {
        if (Texture != null)
            base.Paint(painter);
    }
}
