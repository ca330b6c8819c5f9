namespace Vellaro.Match3.Presenters;

/// <summary>Layout: measures the screen once, and converts between interface units and world units.</summary>
public partial class UIBattlePresenter
{
    protected const float WorldWidth = 10.8f;

    [Field] protected Camera _mainCamera = null!;
    [Field] public UIRect _canvasRtsfm = null!;
    [Field] public UIRect _frameRtsfm = null!;
    [Field] private UIRect _bottomImgRtsfm = null!;
    [Field] private UIRect _bottomRectTransform = null!;
    [Field] private Transform? _midBlueBackPoint;
    [Field] private UIRect _blueBackRtsfm = null!;
    [Field] private UIRect _midBackImgRtsfm = null!;
    [Field] private UIRect _roleLayerRtsfm = null!;
    [Field] private UIRect _midBackUserImgRtsfm = null!;
    [Field] private UIRect _midBackOtherImgRtsfm = null!;
    [Field] private float _maxExpandY = 45f;
    [Field] private float _expandYFactor = 0.8f;
    [Field] private float _maxMidLowerY = 100f;
    [Field] private float _minHeight = 1920f;
    [Field] private float _maxHeight = 2520f;
    [Field] private float _roleMinScaleFactor = 0.8f;
    [Field] private float _roleMaxScaleFactor = 0.92f;
    [Field] private float _roleMinYOffset = 80f;
    [Field] private float _roleMaxYOffset = 80f;
    [Field] private float _bottomBgHeightOffsetY = -20f;
    [Field] private Vector2 _standardResolution = new(1080f, 1920f);

    private float _topBackHeight;
    private Vector3 _grid2dPos;

    /// <summary>The visible height in world units.</summary>
    public float Total3dHeight;
    public Vector2 StandardResolution;
    public Vector2 CanvasSize;
    public float RoleScaleFactor = 1f;
    public float RoleYOffset;

    /// <summary>How far the middle was lowered on a tall screen.</summary>
    public virtual float MidBackTransformOffsetY { get; private set; }

    private float BottomBackHeight => _bottomImgRtsfm.Height + _bottomBgHeightOffsetY;
    private float WorldPerUnit => Total3dHeight / CanvasSize.Y;
    private float BandHeight => CanvasSize.Y - _topBackHeight - _bottomRectTransform.Height;

    public virtual float GetTimeFrameExpendSizeY() => _maxExpandY * _expandYFactor;
    public virtual Vector3 Get1080Scale() => new(WorldWidth, 2f * _mainCamera.Size, 1f);
    public virtual float GetBottomViewportHeight() => BottomBackHeight / CanvasSize.Y;

    public virtual Vector3 GetGrid3dPos()
    {
        var height = 2f * _mainCamera.Size;
        return new Vector3(0f, GetGridViewportY() * height * 0.5f + height * GetBottomViewportHeight() - _mainCamera.Size, 0f);
    }

    public virtual Vector3 GetGridPanelSize() => new(WorldWidth, BandHeight * WorldPerUnit, 1f);
    public virtual Vector3 Get3dImgScaler() => GetGridPanelSize();

    public virtual Vector3 Get3dImgPos()
    {
        var center = BandHeight / 2f + _bottomRectTransform.Height - _canvasRtsfm.Height / 2f + 15f;
        return new Vector3(0f, WorldPerUnit * center, 0f);
    }

    public virtual Vector2 GetGrid2dPos() => new(_grid2dPos.X, _grid2dPos.Y);
    public virtual void SetFrame() => _frameRtsfm.AnchoredPosition = GetGrid2dPos();
    public virtual Vector2 GetFrameBackSize3d() => _frameRtsfm.Size * Total3dHeight / _canvasRtsfm.Height;
    public virtual Vector3 GetUIBackBottomPos() => _midBlueBackPoint.OrNone()?.Position ?? Vector3.Zero;
    public Vector3 GetBlueBackWorldPos() => _blueBackRtsfm.Position;

    private float GetGridViewportY() => (CanvasSize.Y - _topBackHeight - BottomBackHeight) / CanvasSize.Y;

    private void InitMidAdjust()
    {
        Total3dHeight = 2f * _mainCamera.Size;
        StandardResolution = _standardResolution;
        CanvasSize = _canvasRtsfm.Size;
        MidBackTransformOffsetY = 0f;
        var spare = CanvasSize.Y - _tansyTools.Get2_3TopOffsetY() - _tansyTools.GetHalfBottomOffsetY()
            - StandardResolution.Y - _midBackImgRtsfm.Height / 2f;
        if (spare > 0f && spare > _maxExpandY && spare - _maxExpandY > _maxMidLowerY)
        {
            foreach (var rect in (ReadOnlySpan<UIRect>)[_midBackImgRtsfm, _roleLayerRtsfm, _midBackUserImgRtsfm, _midBackOtherImgRtsfm])
            {
                _places.TryAdd(rect, rect.AnchoredPosition);
                rect.AnchoredPosition -= new Vector2(0f, _maxMidLowerY);
            }
            MidBackTransformOffsetY = MathF.Abs(_maxMidLowerY);
        }
        _topBackHeight = CanvasSize.Y * (_mainCamera.Size - GetUIBackBottomPos().Y) / Total3dHeight;
        foreach (var scaler in Object.GetComponentsInChildren<UIBackImgScaler>(true))
            scaler.Init();
    }

    private void InitRoleScalePosFactor()
    {
        var t = _maxHeight == _minHeight ? 0f : (CanvasSize.Y - _minHeight) / (_maxHeight - _minHeight);
        RoleScaleFactor = _roleMinScaleFactor + t * (_roleMaxScaleFactor - _roleMinScaleFactor);
        RoleYOffset = _roleMinYOffset + t * (_roleMaxYOffset - _roleMinYOffset);
    }

    private void Match3_OnGridPosSetComplete(Vector3 grid3dPos)
    {
        var viewportY = (grid3dPos.Y - _mainCamera.Transform.Position.Y) / (2f * _mainCamera.Size) + 0.5f;
        _grid2dPos = new Vector3(0f, viewportY * CanvasSize.Y - CanvasSize.Y / 2f, 0f);
    }
}
