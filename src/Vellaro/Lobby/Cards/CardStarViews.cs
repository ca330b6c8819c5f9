namespace Vellaro.Match3.Views;

/// <summary>The stars of a card; its script lays them out.</summary>
public class UICardStarView : MonoBase
{
    public void SetStar(int star) => CallLua("SetStar", star);
    public void SetStar(int star, CardGradeType grade) => CallLua("SetStar", star, grade);
    public void SetCrown(int crown) => CallLua("SetCrown", crown);
    public void SetUR(int crown) => CallLua("SetUR", crown);
}
