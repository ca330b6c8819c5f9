/*
 * Spawns one-off board effects and sends some of them to a target, such as a cell or a side's
 * place in the Hud. Where a side matters, IsSelfTurn decides at the time of the call: blue and the
 * user's place, or red and the opponent's. Timed effects are removed through Later, while the
 * rotated bone is left to its caller.
 */
namespace Vellaro.Match3.Presenters;

/// <summary>Rewards from the board's special pieces, and standalone effects.</summary>
public partial class FXPresenter
{
    /// <summary>What a conch's fly-in is worth, whatever the event says.</summary>
    private const int ConchScore = 15;

    public void ShowMonsterStars(CellView? cell, List<CellView> cells)
    {
        if (cell == null)
            return;
        SignalBus.OnPlayAudio?.Invoke("VS_mixer_monster");
        foreach (var target in cells)
        {
            if (target == null || Spawn(FXType.FX_Monster, cell.Position) is not { } star)
                continue;
            // The star waits 0.1 s, flies for 0.4 s and stays another 0.5 s, so it goes about 1 s
            // after it was spawned.
            star.Transform.MoveTo(target.Position, 0.4).SetDelay(0.1).OnComplete(() => Later(0.5f, () => RemoveFX(star)));
        }
    }

    /// <summary>Goes to the side whose turn it is.</summary>
    public void ShowTreatureEnergy(ItemView? item, int energy)
    {
        var isUser = _netService.IsSelfTurn();
        if (item == null || BattleSides.Of(isUser) is not { } side)
            return;
        // Each point gets its own flight from its own random spot; zero or less shows nothing.
        for (; energy > 0; energy--)
        {
            var start = _tansyTools.GetRandomPos(item.Position, 0.5f, 1f);
            // Without a Hud the flight is aimed at the world origin.
            if (isUser)
                ShowEnergy(start, side, Hud?.GetUserEnergyWorldPos() ?? Vector3.Zero, FXType.FX_Collect_Blue, FXType.FX_Collect_Explode_Blue);
            else
                ShowEnergy(start, side, Hud?.GetOpEnergyWorldPos() ?? Vector3.Zero, FXType.FX_Collect_Red, FXType.FX_Collect_Explode_Red);
        }
    }

    /// <summary>Display only: the points are booked where the event is raised.</summary>
    public void OnConchExplored(ItemView? item, int score)
    {
        // `score` only decides whether anything is shown; the amount passed on is ConchScore.
        if (item == null || score <= 0)
            return;
        if (_netService.IsSelfTurn())
            ShowScore(item.Position, FXType.FX_Score_Blue, Hud?.GetUserScoreWorldPos() ?? Vector3.Zero, true, ConchScore);
        else
            ShowScore(item.Position, FXType.FX_Score_Red, Hud?.GetOpScoreWorldPos() ?? Vector3.Zero, false, ConchScore);
    }

    /// <summary>The caller removes it.</summary>
    public SceneObject? CreateRotatedBone(Vector3 pos)
    {
        // Spawn can give null, and the caller then gets null too.
        var bone = Spawn(FXType.FX_RotatedBone, pos);
        if (bone != null)
            bone.Transform.LocalScale = new Vector3(0.75f, 0.75f, 1f);
        return bone;
    }

    public void ShowTimeup(Action? onComplete)
    {
        var banner = Spawn(_netService.IsSelfTurn() ? FXType.FX_Timeup_Blue : FXType.FX_Timeup_Red, Vector3.Zero);
        SignalBus.OnPlayAudio?.Invoke("VS_TimeUp");
        // The callback runs after 1.167 s even if no banner was spawned, and before the banner is
        // removed.
        Later(1.167f, () =>
        {
            onComplete?.Invoke();
            RemoveFX(banner);
        });
    }

    public void ShowConffeti(Vector3 confettiPos) => SpawnFor(FXType.FX_Confetti, confettiPos, 3f);
}
