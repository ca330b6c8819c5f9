namespace Vellaro.Match3.Types
{
    public enum PerksBtnClickType
    {
        None = -1,
        NonClicked = 0,
        Clicking = 1,
        Clicked = 2,

        /// <summary>Set by scripts only; such a button takes no clicks.</summary>
        Finished = 3,
    }
}

namespace Vellaro.Match3.Views
{
    /// <summary>What the battle needs from a perk's button.</summary>
    public interface IPerksView
    {
        int PerksId { get; set; }
        Vector3 Scale { get; set; }
        Sprite? BlueIcon { get; set; }
        Sprite? RedIcon { get; set; }
        Image? IconImg { get; set; }
        Button? Btn { get; set; }
        Animator? Anim { get; set; }
        bool IsCancelAvailable { get; set; }

        void Init(bool isSelf, int index);
        void ExecutePerks();
        void SetParent(Transform parent);
        void PassiveExecutePerks();
    }
}
