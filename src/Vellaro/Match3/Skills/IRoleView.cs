namespace Vellaro.Match3.Views;

/// What the battle needs from a character on either side.
public interface IRoleView
{
    int CardId { get; set; }
    Vector3 Scale { get; set; }
    RoleSpine? Role { get; set; }

    /// Whether the running skill can still be cancelled.
    bool IsCancelAvailable { get; set; }

    void Init(int cardId, int skinId);
    void ExecuteCard();
    void SetParent(Transform parent);
    void CancelCard();
}
