namespace Vellaro.Match3.Views;

/// <summary>What the battle needs from a character on either side.</summary>
public interface IRoleView
{
    int CardId { get; set; }
    Vector3 Scale { get; set; }
    RoleSpine? Role { get; set; }

    /// <summary>Whether the running skill can still be cancelled.</summary>
    bool IsCancelAvailable { get; set; }

    void Init(int cardId, int skinId);
    void ExecuteCard();
    void SetParent(Transform parent);
    void CancelCard();
}
