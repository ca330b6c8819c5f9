namespace Vellaro.Match3.Presenters;

/// <summary>Board shading: dark while a skill plays, a white flash, and the brightness of the pieces.</summary>
public partial class LevelPresenter
{
    private const float DarkAlpha = 0.8f;

    /// <summary>Wide windows show more than the layout on both sides, and can be made even wider.</summary>
    private static readonly Vector3 PastTheSides = new(4f, 1f, 1f);

    [Field] private SpriteRenderer? _blackShadow;
    [Field] private SpriteRenderer? _whiteShadow;
    [Field] private SpriteMask? _frontMask;
    [Field] private SpriteMask? _skillMask;
    [Field] private Material? _elementExposeMat;
    private Material? _elementMat;
    private Tween? _maskTweener;
    private int _blackShadowDefaultOrder;

    public SpriteRenderer? BlackShadow => _blackShadow;
    public SpriteRenderer? WhiteShadow => _whiteShadow;
    public SpriteMask? FrontMask => _frontMask;

    public void InitMask()
    {
        PlaceMasks();
        HideMask();
        HideSkillMask();
        _whiteShadow.OrNone()?.Object.SetActive(false);
    }

    /// <summary>The masks cover the board's picture; the skill mask reaches down to the bottom of the screen.</summary>
    public void PlaceMasks()
    {
        if (Hud is not { } hud)
            return;
        var (scaler, place) = (hud.Get3dImgScaler(), GridPresenter.transform?.Position ?? Vector3.Zero);
        if (_blackShadow.Alive())
        {
            _blackShadow.Transform.Position = Vector3.Zero;
            _blackShadow.Transform.LocalScale = hud.Get1080Scale() * PastTheSides;
        }
        if (_frontMask is { Exists: true, Sprite: { } sprite })
        {
            var size = sprite.Size;
            var scale = new Vector3(scaler.X / size.X, scaler.Y / size.Y, 1f);
            (_frontMask.Transform.Position, _frontMask.Transform.LocalScale) = (place, scale);
            var below = hud.GetBottomViewportHeight() * hud.Total3dHeight + 1f;
            if (_skillMask.Alive())
            {
                _skillMask.Transform.Position = place - new Vector3(0f, below / 2f, 0f);
                _skillMask.Transform.LocalScale = scale + new Vector3(0f, below / size.Y, 0f);
            }
        }
        if (!_whiteShadow.Alive())
            return;
        _whiteShadow.Transform.Position = place with { Z = -1f };
        _whiteShadow.Transform.LocalScale = new Vector3(scaler.X, scaler.Y, 1f) * PastTheSides;
    }

    public void ShowMask() => _blackShadow.OrNone()?.Object.SetActive(true);
    public void HideMask() => _blackShadow.OrNone()?.Object.SetActive(false);
    public void ShowSkillMask() => _skillMask.OrNone()?.Object.SetActive(true);
    public void HideSkillMask() => _skillMask.OrNone()?.Object.SetActive(false);
    public void StopMaskTweener() => _maskTweener?.Kill();

    public void ResetBlackMaskOrder()
    {
        if (_blackShadow.Alive())
            _blackShadow.SortingOrder = _blackShadowDefaultOrder;
    }

    public void FadeShowMask(float duration, Action? onComplete = null)
    {
        if (!_blackShadow.Alive())
            return;
        ShowMask();
        _blackShadow.Color = new Color(0f, 0f, 0f, 0f);
        FadeMask(DarkAlpha, duration, onComplete);
    }

    public void FadeHideMask(float duration, Action? onComplete = null)
    {
        if (_blackShadow.Alive() && duration > 0f)
            FadeMask(0f, duration, () =>
            {
                onComplete?.Invoke();
                HideMask();
            });
        else
            FadeMask(0f, 0f, () =>
            {
                HideMask();
                onComplete?.Invoke();
            });
    }

    public void FadeHideMaskThenResetRole(float time, RoleSpine? role) => FadeHideMask(time, () =>
    {
        if (role != null)
            Hud?.ResetRoleSorting(role);
    });

    public void FlashWhite(float halfDuration, float destAlpha)
    {
        if (!_whiteShadow.Alive())
            return;
        _whiteShadow.Color = Color.White.WithAlpha(0f);
        _whiteShadow.Object.SetActive(true);
        Sequence.Create()
            .Append(Fade(_whiteShadow, destAlpha, halfDuration))
            .Append(Tween.Value(destAlpha, 0f, halfDuration, a => _whiteShadow.Color = _whiteShadow.Color.WithAlpha(a)))
            .BindTo(_whiteShadow.Object)
            .OnComplete(() => _whiteShadow.Object.SetActive(false));
    }

    public void InitElementMat() => SetElementMat(ItemPresenter.Items.FirstOrDefault()?.SpriteImage);
    public void InitElementMat(Transform item) => SetElementMat(item.Find("ItemSprite")?.Object.GetComponent<SpriteRenderer>());

    /// <summary>All pieces share one material.</summary>
    public void SetElementsMat(float val) => _elementMat?.SetFloat("_Sat", val);
    public void BrightenElements() => FadeElements(1f);
    public void DarkenElements() => FadeElements(0.5f);
    public Material? GetElementCommonMaterial() => _elementMat;
    public Material? GetElementExposeMaterial() => _elementExposeMat;

    private static Tween Fade(SpriteRenderer sprite, float alpha, float seconds) =>
        Tween.To(() => sprite.Color.A, a => sprite.Color = sprite.Color.WithAlpha(a), alpha, seconds);

    private void SetElementMat(SpriteRenderer? piece)
    {
        _elementMat = piece?.Material;
        SetElementsMat(0.5f);
    }

    private void FadeElements(float saturation)
    {
        if (_netService.IsSelfTurn())
            SignalBus.OnPlayAudioVolumeTime?.Invoke("Brighter", 0.5f, 0f);
        if (_elementMat != null)
            Tween.To(() => _elementMat.GetFloat("_Sat"), SetElementsMat, saturation, 0.5).BindTo(Object);
    }

    private void FadeMask(float alpha, float duration, Action? onComplete)
    {
        StopMaskTweener();
        if (!_blackShadow.Alive())
        {
            onComplete?.Invoke();
            return;
        }
        if (duration > 0f)
        {
            _maskTweener = Fade(_blackShadow, alpha, duration).OnComplete(onComplete);
            return;
        }
        _blackShadow.Color = new Color(0f, 0f, 0f, alpha);
        onComplete?.Invoke();
    }
}
