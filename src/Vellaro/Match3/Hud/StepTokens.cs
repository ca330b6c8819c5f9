using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Gives each side its moves for the new round: tokens appear in the middle and fly to the move counters.</summary>
internal sealed class StepTokens(UIRoundTipView owner, Match3Controller? controller, BattleDatas config, Transform? center, ClipPlayer? banner)
{
    private const int Order = 301;

    public IEnumerator Run()
    {
        banner?.Play("EndRoundForStep");
        yield return Wait.Seconds(config.EndRoundForStepDelay);
        if (controller is not { LevelPresenter.FXPresenter: { } effects, UIBattlePresenter: { } hud } || !center.Alive())
            yield break;
        hud.HideSteps();

        (bool IsBlue, float At, Func<Vector3> Target)[] plan =
        [
            (true, -1.5f, () => hud.GetUserStepWorldPos(1)),
            (true, -0.5f, () => hud.GetUserStepWorldPos(2)),
            (false, 0.5f, () => hud.GetOpStepWorldPos(2)),
            (false, 1.5f, () => hud.GetOpStepWorldPos(1)),
        ];
        var tokens = new SceneObject?[plan.Length];
        for (var i = 0; i < plan.Length; i++)
        {
            var place = center.Position + new Vector3(plan[i].At * config.StepDistance, 0f, 0f);
            tokens[i] = plan[i].IsBlue ? effects.CreateBlueStep(place, Order) : effects.CreateRedStep(place, Order);
            Play(tokens[i], "Showup");
        }
        yield return Wait.Seconds(config.StepMoveDelay);

        foreach (var token in tokens)
            Play(token, "MoveIdle");
        var moveTime = config.StepMoveBackDuration + config.StepMoveForwardDuration;
        for (var i = 0; i < tokens.Length; i++)
        {
            if (tokens[i].OrNone() is { } token)
            {
                var target = plan[i].Target();
                MoveStep(token.Transform, GetStepBackPos(target, token.Transform.Position, config.StepMoveBackDistance), target);
                TansyTools.Instance.DOLateExec(moveTime + config.StepHideDelay, () => Hide(effects, token));
            }
            yield return Wait.Seconds(i < tokens.Length - 1 ? config.StepMoveInterval : moveTime - 0.2f);
        }
        hud.UpdateStep();
        banner?.Play("EndStep");
    }

    private void Hide(FXPresenter effects, SceneObject token)
    {
        Play(token, "Hide");
        TansyTools.Instance.DOLateExec(config.StepDestroyDelay, () => effects.RemoveFX(token));
    }

    /// <summary>Moves away from the target first, like drawing back before a throw.</summary>
    private static Vector3 GetStepBackPos(Vector3 target, Vector3 origin, float distance)
    {
        var away = origin - target;
        return away.Length() > 0.00001f ? origin + Vector3.Normalize(away) * distance : origin;
    }

    private void MoveStep(Transform token, Vector3 back, Vector3 end)
    {
        Sequence.Create()
            .Append(token.MoveTo(back, config.StepMoveBackDuration).SetEase(config.StepMoveBackEase))
            .Append(token.MoveTo(end, config.StepMoveForwardDuration).SetEase(config.StepMoveForwardEase))
            .BindTo(owner.Object);
        Sequence.Create()
            .Append(token.ScaleTo(new Vector3(config.StepMagnifyFactor, config.StepMagnifyFactor, 1f), config.StepMagnifyDuration)
                .SetEase(config.StepMagnifyEase))
            .Append(token.ScaleTo(Vector3.One, config.StepShrinkDuration).SetEase(config.StepShrinkEase))
            .BindTo(owner.Object);
    }

    private static void Play(SceneObject? token, string state) => token.OrNone()?.GetComponent<ClipPlayer>()?.Play(state);
}
