using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>The building blocks of a skill's show: the character's move, the dark board, the back scene or the portrait.</summary>
public partial class BaseSkillView
{
    private static readonly Vector3 AboveBack = new(0f, 3f, 0f);
    private const float PortraitHideSeconds = 2f;

    [Field] protected ClipPlayer? _backSAnim;
    [Field] protected Animator? _backAnim;
    [Field] protected Transform? _animRoot;
    [Field] protected ClipPlayer? _backFXAnim;
    [Field] protected Animator? _halfPortraitAnim;
    [Field] protected float _sceneAnimDelay = 1f;
    [Field] protected float _inactiveBackAnimDelay = 0.5f;
    [Field] protected float _backFXAnimDelay = 1f;
    [Field] protected float _halfPortraitAnimSpeed = 1f;

    private Tween? _backFXTweener;
    private Tween? _hideTweener;

    protected Vector3 AboveBackPoint => BackPoint + AboveBack;
    private Vector3 BackPoint => Hud?.GetUIBackBottomPos() ?? Vector3.Zero;

    public virtual IEnumerator IEShowBackSAnim()
    {
        Open();
        yield return IEShowClickBackSAnim();
    }

    public virtual IEnumerator IEShowBackAnim()
    {
        Open();
        yield return Wait.Seconds(_sceneAnimDelay);
        if (!_backAnim.Alive())
            yield break;
        _backAnim.Transform.Position = AboveBackPoint;
        _backAnim.Object.SetActive(true);
    }

    /// <summary>After the tip, the character has already moved and the board is dark.</summary>
    public virtual IEnumerator IEShowClickBackSAnim()
    {
        yield return Wait.Seconds(_sceneAnimDelay);
        if (!_backSAnim.Alive())
            yield break;
        _backSAnim.Transform.Position = AboveBackPoint;
        Face(_backSAnim.Transform);
        _backSAnim.Object.SetActive(true);
        _backSAnim.Play("Default");
    }

    public virtual IEnumerator IEShowPortraitAnim()
    {
        var run = Run;
        Open();
        yield return Wait.Seconds(_sceneAnimDelay);
        if (run.IsCut)
            yield break;
        if (_animRoot.Alive())
        {
            _animRoot.Position = BackPoint;
            _animRoot.Object.SetActive(true);
        }
        if (_halfPortraitAnim.Alive())
        {
            Face(_halfPortraitAnim.Transform);
            // However fast the skill runs, players must be able to read its call.
            _halfPortraitAnim.Speed = _halfPortraitAnimSpeed / Time.Scale;
            _halfPortraitAnim.Object.SetActive(true);
        }
        if (!_backFXAnim.Alive())
            yield break;
        _backFXTweener = _tansyTools.DOLateExec(_backFXAnimDelay, Object, () =>
        {
            _backFXAnim.Object.SetActive(true);
            _backFXAnim.Play("Default");
            _tansyTools.DOLateExec(0.17f, Object, () => _backFXAnim.Play("Idle"));
            _backFXTweener = null;
        });
    }

    public virtual IEnumerator IEShowTip()
    {
        Open();
        ShowTip();
        yield return Wait.Seconds(0.1);
    }

    public virtual void HideBackSAnim()
    {
        if (DoneByScript())
            return;
        if (_backSAnim.Alive())
        {
            _backSAnim.Play("Hide");
            _tansyTools.DOLateExec(_inactiveBackAnimDelay, Object, () => _backSAnim.Object.SetActive(false));
        }
        else if (_backAnim.Alive())
        {
            _backAnim.SetTrigger("Hide");
            _tansyTools.DOLateExec(_inactiveBackAnimDelay, Object, () => _backAnim.Object.SetActive(false));
        }
    }

    public virtual void HidePortrait()
    {
        if (DoneByScript())
            return;
        _halfPortraitAnim.OrNone()?.SetTrigger("Hide");
        _backFXAnim.OrNone()?.Play("Hide");
        _hideTweener = _tansyTools.DOLateExec(PortraitHideSeconds, Object, () =>
        {
            _halfPortraitAnim.OrNone()?.Object.SetActive(false);
            _backFXAnim.OrNone()?.Object.SetActive(false);
            _levelPresenter.HideSkillMask();
        });
    }

    public void CloseAnim()
    {
        if (DoneByScript())
            return;
        _hideTweener?.Kill();
        if (_backSAnim.Alive())
            _backSAnim.Object.SetActive(false);
        else
            _backAnim.OrNone()?.Object.SetActive(false);
        _halfPortraitAnim.OrNone()?.Object.SetActive(false);
        _backFXAnim.OrNone()?.Object.SetActive(false);
        _levelPresenter?.HideSkillMask();
    }

    public void InitHalfPortraitAnim()
    {
        if (!_halfPortraitAnim.Alive())
            return;
        foreach (var part in _halfPortraitAnim.Object.GetComponentsInChildren<SpriteRenderer>(true))
            part.MaskInteraction = MaskInteraction.VisibleOutside;
    }

    /// <summary>Plays the skill's own music over the lowered battle music, and its sound; either name may be empty.</summary>
    public virtual void PlaySkillAudio(string musicName, string audioName)
    {
        if (DoneByScript())
            return;
        if (!string.IsNullOrEmpty(musicName))
            SignalBus.OnPlayBattleRoleMusic?.Invoke(musicName);
        if (!string.IsNullOrEmpty(audioName))
            SignalBus.OnPlayAudio?.Invoke(audioName);
    }

    /// <summary>The blow lands: the acting character strikes and the other one flinches.</summary>
    public void ShowBlow()
    {
        _role.OrNone()?.PlayAnim("Skill", false);
        Hud?.StartleRole();
    }

    public void ShakeCamera(float multiplier, float moveRate)
    {
        if (_match3Controller?.CameraShaker is not { } shaker)
            return;
        shaker.ShakeCamera();
        shaker.ShakerInstance?.MultiplyMagnitude(multiplier, moveRate, true);
    }

    /// <summary>The rival's banner is mirrored, so that the character appears on the rival's side.</summary>
    private void Face(Transform banner)
    {
        foreach (var part in new[] { banner, banner.Find("name/text") })
            if (part != null)
                part.LocalScale = part.LocalScale with { X = MathF.CopySign(part.LocalScale.X, _netService.IsSelfTurn() ? 1f : -1f) };
    }

    private void Open()
    {
        if (_role.Alive())
            Hud?.SetRoleSortingFront(_role);
        _levelPresenter.FadeShowMask(_startDarkDuration);
        _role.OrNone()?.PlayAnim("Skill", false);
    }
}
