/*
 * Looks the sprite up again whenever the atlas or the name changes through its property; setting
 * an equal value does nothing. Values stored directly in the fields take effect in OnCreated.
 * Painting depends on having both atlas and name, not on whether the look-up found a sprite.
 */
namespace ZEPHEngine.UI;

/// <summary>Shows a sprite of an atlas by name; without atlas or name it draws nothing.</summary>
public class UIAtlasImage : Image
{
    [Field] private SpriteAtlas? m_SpriteAtlas;
    [Field] private string m_SpriteName = "";

    public SpriteAtlas? Atlas
    {
        get => m_SpriteAtlas;
        set
        {
            if (m_SpriteAtlas == value)
                return;
            m_SpriteAtlas = value;
            ChangeSprite();
        }
    }

    public string SpriteName
    {
        get => m_SpriteName;
        set
        {
            if (m_SpriteName == value)
                return;
            m_SpriteName = value;
            ChangeSprite();
        }
    }

    private bool HasSource => m_SpriteAtlas != null && !string.IsNullOrEmpty(m_SpriteName);

    public void ChangeSprite() => Sprite = HasSource ? m_SpriteAtlas!.GetSprite(m_SpriteName) : null;

    protected override void OnCreated()
    {
        base.OnCreated();
        // A sprite named "gem(Clone)" already fits the name "gem" and is kept, because the suffix
        // is removed before comparing.
        if (Sprite == null ? HasSource : Sprite.Name.Replace("(Clone)", "") != m_SpriteName)
            ChangeSprite();
    }

    protected override void Paint(Painter painter)
    {
        if (HasSource)
            base.Paint(painter);
    }
}
