namespace Vellaro.Match3.Views;

/// What the battle asks of a character on either side.
public interface IRoleView
{
    int CardId { get; set; }
    Vector3 Scale { get; set; }
    RoleSpine? Role { get; set; }

    /// The running skill may still be taken back.
    bool IsCancelAvailable { get; set; }

    void Init(int cardId, int skinId);
    void ExecuteCard();
    void SetParent(Transform parent);
    void CancelCard();
}
