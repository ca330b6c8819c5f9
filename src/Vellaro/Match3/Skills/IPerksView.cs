namespace Vellaro.Match3.Types
{
    /// The perks by their item ids.
    public enum PerksType
    {
        Hammer = 201,
        Shuffle = 202,
        ExplodeColumn = 203,
        Detonator = 205,
        Teleport = 206,
        GemMaker = 208,
        MiniWand = 209,
        Cleopatra = 210,
        Bomb = 211,
        Lightning = 212,
    }

    public enum PerksBtnClickType
    {
        None = -1,
        NonClicked = 0,
        Clicking = 1,
        Clicked = 2,

        /// Set by scripts only; such a button takes no clicks.
        Finished = 3,
    }
}

namespace Vellaro.Match3.Views
{
    /// What the battle needs from a perk's button.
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
