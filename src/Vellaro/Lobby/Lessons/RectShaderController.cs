namespace Vellaro.Match3.Views;

/// <summary>A mask with a rounded window that travels from one target to the next. All measures are fractions of the mask.</summary>
public class RectShaderController() : HoleMask("RectHole")
{
    private Vector2 _center, _currentCenter;
    private float _width, _currentWidth, _height, _currentHeight;
    private UIRect? _maskTarget, _clickTarget;
    private Tween? _centerTweener, _widthTweener, _heightTweener;

    [Field] public float _round = 100f;
    [Field] public Vector2 _centerOffset;

    /// <summary>How much larger the window is than its target.</summary>
    [Field] public Vector2 SizeScale = new(1.05f);
    [Field] public float ShrinkTime = 0.25f;

    /// <summary>The first window closes in from this size.</summary>
    [Field] public float SizeAnimMaxScale = 1.5f;
    [Field] public Ease centerEase = Ease.Linear;
    [Field] public Ease sizeEase = Ease.Linear;

    protected override UIRect? Reachable => _clickTarget.OrNone() ?? _maskTarget;

    public void Init()
    {
        Forget();
        ClearDraw();
    }

    public void Close() => Init();

    public void SetTarget(UIRect? target, Vector2 centerOffset)
    {
        _centerOffset = centerOffset;
        SetTarget(target);
    }

    public void SetTarget(UIRect? target)
    {
        _maskTarget = target;
        if (target.Alive())
            RefreshMask(target);
        else
            Close();
    }

    public void SetClickTarget(UIRect? clickTarget) => _clickTarget = clickTarget;

    /// <summary>Lets touches reach another target; the window stays where it is.</summary>
    public void SetHandTarget(UIRect? target)
    {
        _maskTarget = target;
        if (!target.Alive())
            Close();
    }

    public void RefreshMask(UIRect target) => Refresh(() => Place(target));

    /// <summary>Darkens everything until the next refresh.</summary>
    public void ClearDraw()
    {
        StopMoving();
        Draw(Vector2.Zero, 0f, 0f);
        Hole.SetFloat("_RoundRadius", 0f);
    }

    protected override void OnParentChanged()
    {
        if (_maskTarget.Alive())
            RefreshMask(_maskTarget);
    }

    private void Place(UIRect target)
    {
        if (!target.Alive())
            return;
        var (size, scale) = (Rect.Size, target.LocalScale);
        (_currentCenter, _currentWidth, _currentHeight) = (_center, _width, _height);
        _center = (MiddleOf(target) + _centerOffset - Rect.Min) / size;
        _width = target.Width * scale.X * SizeScale.X / size.X;
        _height = target.Height * scale.Y * SizeScale.Y / size.X;
        if (_currentWidth == 0f)
            _currentWidth = _width * SizeAnimMaxScale;
        if (_currentHeight == 0f)
            _currentHeight = _height * SizeAnimMaxScale;
        if (_currentCenter == Vector2.Zero)
            _currentCenter = _center;
        Hole.SetFloat("_RoundRadius", _round / size.X);
        Hole.SetFloat("_AspectRatio", size.X / size.Y);
        Draw(_currentCenter, _currentWidth, _currentHeight);
        Move();
    }

    private void Move()
    {
        StopMoving();
        var from = _currentCenter;
        _centerTweener = Tween.Run(ShrinkTime, t => Draw(Vector2.Lerp(from, _center, t), _currentWidth, _currentHeight)).SetEase(centerEase);
        _widthTweener = Tween.Value(_currentWidth, _width, ShrinkTime, width => Draw(_currentCenter, width, _currentHeight)).SetEase(sizeEase);
        _heightTweener = Tween.Value(_currentHeight, _height, ShrinkTime, height => Draw(_currentCenter, _currentWidth, height)).SetEase(sizeEase);
    }

    private void StopMoving()
    {
        _centerTweener?.Kill();
        _widthTweener?.Kill();
        _heightTweener?.Kill();
    }

    private void Draw(Vector2 center, float width, float height)
    {
        (_currentCenter, _currentWidth, _currentHeight) = (center, width, height);
        Hole.SetVector("_Center", new Vector4(center, 0f, 0f));
        Hole.SetFloat("_Width", width);
        Hole.SetFloat("_Height", height);
    }

    private void Forget()
    {
        (_centerOffset, _center) = (Vector2.Zero, Vector2.Zero);
        (_width, _height) = (0f, 0f);
    }

    protected override void OnDestroyed() => StopMoving();
}
