namespace Vellaro.Tools
{
    /// <summary>Keeps a page clear of the notch above and of the rounded corners below.</summary>
    public class VLNotchRtsfm : Component
    {
        public float Top;
        public float Bottom;

        public void SetNotch()
        {
            var tools = TansyTools.Instance;
            (Top, Bottom) = (tools.Get2_3TopOffsetY(), tools.GetHalfBottomOffsetY());
            Rect?.SetTop(Top);
            Rect?.SetBottom(Bottom);
        }

        protected override void OnStarted() => SetNotch();
    }

    /// <summary>A bar extended by the height of the notch.</summary>
    public class UINotchLowerHeight : Component
    {
        [Field] private float _fixedWidth;

        /// <summary>For scripts that change its contents.</summary>
        public void ForceLayout()
        {
            UpdateSize();
            if (Rect?.Parent is UIRect parent)
                Orrin.Layout.RebuildNow(parent);
            Orrin.Layout.RebuildNow(Rect);
        }

        protected override void OnStarted() => UpdateSize();

        private void UpdateSize()
        {
            if (Rect is { } rect)
                rect.Size = new Vector2(_fixedWidth, rect.Size.Y + TansyTools.Instance.Get2_3TopOffsetY());
        }
    }

    /// <summary>A view whose upper edge moves below the notch.</summary>
    public class UINotchLowerRect : Component
    {
        protected override void OnCreated()
        {
            if (Rect is { } rect)
                rect.OffsetMax -= new Vector2(0f, TansyTools.Instance.Get2_3TopOffsetY());
        }
    }

    /// <summary>A bottom bar extended to cover the area of the rounded corners.</summary>
    public class UINotchRaiser : Component
    {
        protected override void OnStarted()
        {
            if (Rect is { } rect)
                rect.Size += new Vector2(0f, TansyTools.Instance.GetHalfBottomOffsetY());
        }
    }

    /// <summary>Moves down by the extra height of another rectangle.</summary>
    public class UIFitterHeight : Component
    {
        private const float UsualHeight = 165f;

        [Field] private UIRect? _targetTransform;

        protected override void OnStarted()
        {
            if (_targetTransform == null)
                VLDebug.LogWarning("UIFitterHight  _targetTransform = null");
            else if (Rect is { } rect)
                rect.AnchoredPosition -= new Vector2(0f, _targetTransform.Size.Y - UsualHeight);
        }
    }

    /// <summary>A picture behind the upper part of the battle, sized to end at the right place on any screen.</summary>
    public class UIBackImgScaler : MonoBase
    {
        public override void Init()
        {
            if (Rect is not { } rect || Match3Controller.Instance?.UIBattlePresenter is not { Total3dHeight: > 0f } hud)
                return;
            var share = (hud.Total3dHeight / 2f - rect.Position.Y) / hud.Total3dHeight;
            rect.Size = new Vector2(rect.Size.X, share * hud.CanvasSize.Y);
        }
    }
}

namespace Vellaro.Match3.Tools
{
    using Vellaro.Tools;

    /// <summary>A picture as wide as the layout that covers the full height of the screen.</summary>
    public class UIBackImgWholeScaler : Component
    {
        private const float LayoutWidth = 1080f;

        protected override void OnCreated()
        {
            if (Rect is not { } rect || GetComponent<Image>()?.Sprite is not { } sprite)
                return;
            var tools = TansyTools.Instance;
            var picture = tools.NormalizeByX(LayoutWidth, new Vector2(sprite.Pixels.Width, sprite.Pixels.Height));
            var screen = tools.NormalizeByX(LayoutWidth, new Vector2(Screen.Width, Screen.Height));
            rect.Size = picture.Y > screen.Y ? picture : screen;
        }
    }
}

/// <summary>The dark panel behind the lobby's upper bar, notch included.</summary>
public class UITopPnlBlackView : Component
{
    private const float LayoutWidth = 1080f;

    public float SizeY;

    protected override void OnStarted()
    {
        if (Rect is not { } rect)
            return;
        var top = Vellaro.Tools.TansyTools.Instance.Get2_3TopOffsetY();
        rect.AnchoredPosition = new System.Numerics.Vector2(0f, top);
        SizeY = top + rect.Size.Y;
        rect.Size = new System.Numerics.Vector2(LayoutWidth, SizeY);
    }
}
