namespace Vellaro.Match3.Views;

/// <summary>A character without a skill of its own; scripts define what it does.</summary>
public class TutorialRoleView : Component, IRoleView
{
    [Field] private RoleSpine? _role;
    [Field] private Vector3 _scale = Vector3.One;

    public int CardId { get; set; }
    public int SkinId { get; private set; }

    public Vector3 Scale
    {
        get => _scale;
        set => _scale = value;
    }

    public RoleSpine? Role
    {
        get => _role;
        set => _role = value;
    }

    public bool IsCancelAvailable { get; set; }

    public void Init(int cardId, int skinId)
    {
        _role.OrNone()?.Object.SetActive(false);
        IsCancelAvailable = false;
        (CardId, SkinId) = (cardId, skinId);
    }

    public void SetParent(Transform parent) => _role.OrNone()?.Transform.SetParent(parent);

    /// <summary>Left for scripts to implement.</summary>
    public void ExecuteCard() { }
    public void CancelCard() { }

    public void FinishCard() => SignalBus.OnFinish?.Invoke();
}
