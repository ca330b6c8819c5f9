using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Shoots up through one column for each spear in the template; the pieces there explode.</summary>
public class BalloonView() : ActingSkillView("Music_Chieftain.wav", "Skill_Chieftain.mp3")
{
    private const float Top = 5f;

    [Field] private List<SceneObject> _spearParents = [];
    [Field] private float _backColorDelay = 2f;
    [Field] private float _backColorColumnInterval = 2f;
    [Field] private float _backColorEachInterval = 0.1f;
    [Field] private float _spearDelay = 2f;
    [Field] private float _spearInterval = 2f;
    [Field] private float _spearAnimDuration = 0.3f;
    [Field] private float _bottomOffsetY = 0.5f;
    [Field] private float _fistFlyDuration = 0.5f;
    [Field] private Ease _spearFlyEase = Ease.Linear;
    [Field] private float _itemEliminateDelay = 2f;
    [Field] private float _elementEliminateDelay = 0.5f;
    [Field] private float _fightStartDuration = 2.5f;

    public override void Init(int cardId, int skinId)
    {
        base.Init(cardId, skinId);
        foreach (var spear in _spearParents)
            spear.SetActive(false);
    }

    protected override IEnumerator IEExecuteCard()
    {
        yield return IEShowBackSAnim();
        After(_fightStartDuration, HideBackSAnim);
        var columns = DrawColumns();
        Routines.Start(IELateShowBackColor(columns), Object);
        Routines.Start(IELateShowSpear(columns), Object);
        yield return Wait.Seconds(_itemEliminateDelay);

        var struck = columns.SelectMany(Column).Where(c => c.MatchItem != null).ToList();
        foreach (var cell in struck)
            if (cell.MatchItem!.ItemType == ItemType.NormalColor)
                cell.LockCount++;
        yield return Wait.Seconds(_elementEliminateDelay);
        ShowBlow();
        Strike(struck, null);
        yield return Wait.Seconds(0.3);
        HideBackSAnim();
        FinishCard();
    }

    private List<int> DrawColumns()
    {
        var free = Enumerable.Range(0, _gridPresenter.Width).ToList();
        return _tansyTools.GetSyncRandomItems(free, _spearParents.Count);
    }

    /// <summary>From the bottom up.</summary>
    private IEnumerable<CellView> Column(int x) =>
        Enumerable.Range(0, _gridPresenter.Height).Reverse().Select(y => _gridPresenter[x, y]).OfType<CellView>();

    private IEnumerator IELateShowBackColor(List<int> columns)
    {
        yield return Wait.Seconds(_backColorDelay);
        foreach (var x in columns)
        {
            foreach (var (cell, i) in Column(x).Select((cell, i) => (cell, i)))
                After(i * _backColorEachInterval, () => Light(cell, FXType.FX_BigLight_Purple));
            yield return Wait.Seconds(_backColorColumnInterval);
        }
    }

    private IEnumerator IELateShowSpear(List<int> columns)
    {
        yield return Wait.Seconds(_spearDelay);
        for (var i = 0; i < columns.Count; i++)
        {
            if (Column(columns[i]).FirstOrDefault() is { } foot)
                Launch(_spearParents[i], foot.Position);
            yield return Wait.Seconds(_spearInterval);
        }
    }

    private void Launch(SceneObject spear, Vector3 foot)
    {
        spear.Transform.Position = foot + new Vector3(0f, _bottomOffsetY, 0f);
        spear.SetActive(true);
        Run.WhenCut(() => spear.OrNone()?.SetActive(false));
        After(_spearAnimDuration, () => Kept(spear.Transform.MoveYTo(Top - foot.Y, _fistFlyDuration).SetEase(_spearFlyEase)));
        After(_spearAnimDuration + _fistFlyDuration, () =>
        {
            spear.GetComponentInChildren<ClipPlayer>(true)?.Play("Hide");
            After(0.3f, () => spear.SetActive(false));
        });
    }
}
