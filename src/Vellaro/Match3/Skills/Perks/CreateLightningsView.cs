using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Turns some pieces into lightnings for this turn.</summary>
public class CreateLightningsView() : CreatingPerksView("CreateLightnings")
{
    [Field] private float _lightningCount = 2f;
    [Field] private float _backIdleDelay = 1f;

    protected override IEnumerator IEContinuePerks()
    {
        var free = _itemPresenter.Items.FindAll(i => i.ItemType == ItemType.NormalColor && IsBare(i) && i.Cell?.MatchItem == i);
        if (free.Count == 0)
        {
            TakeBack();
            yield break;
        }
        // Later uses don't make more than this one.
        _lightningCount = Math.Min(_lightningCount, free.Count);
        ShowConfirmed();
        foreach (var item in _tansyTools.GetSyncRandomItems(free, (int)MathF.Ceiling(_lightningCount)))
            Deliver(item.Cell!, ItemType.Lightning, true, made => After(_backShowupDelay, () =>
            {
                Adorn(made);
                After(_backIdleDelay, FinishPerks);
            }));
    }

    /// <summary>The glow stays with the piece.</summary>
    private void Adorn(ItemView made)
    {
        if (!made.transform.Alive() || !_backFXPrefab.Alive())
            return;
        var glow = Templates.Instantiate(_backFXPrefab, made.Position, default, made.transform);
        glow.SetActive(true);
        glow.GetComponent<ClipPlayer>()?.Play("Default");
        made.CreateExternal(glow.Transform);
    }
}
