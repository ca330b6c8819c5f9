namespace Vellaro.Match3.Presenters;

/// <summary>The slots by name, for scripts.</summary>
public partial class PerksPresenter
{
    public BasePerksView? UserPerks1 { get => Slot(true, 1).View.OrNone(); set => Slot(true, 1).View = value; }
    public BasePerksView? UserPerks2 { get => Slot(true, 2).View.OrNone(); set => Slot(true, 2).View = value; }
    public BasePerksView? UserPerks3 { get => Slot(true, 3).View.OrNone(); set => Slot(true, 3).View = value; }
    public BasePerksView? UserPerks4 { get => Slot(true, 4).View.OrNone(); set => Slot(true, 4).View = value; }
    public BasePerksView? OpPerks1 { get => Slot(false, 1).View.OrNone(); set => Slot(false, 1).View = value; }
    public BasePerksView? OpPerks2 { get => Slot(false, 2).View.OrNone(); set => Slot(false, 2).View = value; }
    public BasePerksView? OpPerks3 { get => Slot(false, 3).View.OrNone(); set => Slot(false, 3).View = value; }
    public BasePerksView? OpPerks4 { get => Slot(false, 4).View.OrNone(); set => Slot(false, 4).View = value; }

    public bool IsUserPerks1Available { get => Slot(true, 1).IsAvailable; set => Slot(true, 1).IsAvailable = value; }
    public bool IsUserPerks2Available { get => Slot(true, 2).IsAvailable; set => Slot(true, 2).IsAvailable = value; }
    public bool IsUserPerks3Available { get => Slot(true, 3).IsAvailable; set => Slot(true, 3).IsAvailable = value; }
    public bool IsUserPerks4Available { get => Slot(true, 4).IsAvailable; set => Slot(true, 4).IsAvailable = value; }
    public bool IsOpPerks1Available { get => Slot(false, 1).IsAvailable; set => Slot(false, 1).IsAvailable = value; }
    public bool IsOpPerks2Available { get => Slot(false, 2).IsAvailable; set => Slot(false, 2).IsAvailable = value; }
    public bool IsOpPerks3Available { get => Slot(false, 3).IsAvailable; set => Slot(false, 3).IsAvailable = value; }
    public bool IsOpPerks4Available { get => Slot(false, 4).IsAvailable; set => Slot(false, 4).IsAvailable = value; }

    public Transform? UserPerks1Parent => _userPerks1Parent;
    public Transform? UserPerks2Parent => _userPerks2Parent;
    public Transform? UserPerks3Parent => _userPerks3Parent;
    public Transform? UserPerks4Parent => _userPerks4Parent;
    public Transform? OpPerks1Parent => _opPerks1Parent;
    public Transform? OpPerks2Parent => _opPerks2Parent;
    public Transform? OpPerks3Parent => _opPerks3Parent;
    public Transform? OpPerks4Parent => _opPerks4Parent;
}
