namespace Vellaro.Match3.Presenters;

/// <summary>What covers and guests show before their blast, while the chain reaction waits for it.</summary>
public partial class FXPresenter
{
    private const float RingSeconds = 0.22f, RingHold = 1f;
    private const float BatHold = 0.75f, PrintSeconds = 0.6f;
    private const int CopyOrder = 140;

    /// <summary>The bell rings three times; the sound shakes whatever it reaches.</summary>
    public void ShowSonic(CellView cell, List<CellView> cells)
    {
        SignalBus.OnPlayAudio?.Invoke("VS_mixer_bell");
        for (var ring = 0; ring < 3; ring++)
            Later(RingSeconds * ring, () => SpawnFor(FXType.FX_Sonic, cell.Position, RingHold));
        foreach (var (target, seconds) in ByDistance(cell, cells, 0.15f))
            Later(seconds, () =>
            {
                SpawnFor(FXType.FX_Sonic_Fly_Hit, target.Position, RingHold);
                LightUp(target, cell);
                ShakeItems([target]);
            });
    }

    /// <summary>Paw prints all around, one after the other.</summary>
    public void ShowCatPaw(CellView cell, List<CellView> cells)
    {
        var print = (cell.Cover as CatPawCoverView).OrNone()?.Print;
        var ways = cells.OrderBy(c => MathF.Atan2(c.X - cell.X, cell.Y - c.Y)).ToArray();
        for (var i = 0; i < ways.Length; i++)
        {
            var (target, turn) = (ways[i], -MathF.Atan2(ways[i].X - cell.X, cell.Y - ways[i].Y) * 180f / MathF.PI);
            Later(0.08f * i, () =>
            {
                ShowCopy(print, target.Position, target.Position, PrintSeconds, 1.3f, 0.8f, turn);
                LightUp(target, cell);
            });
        }
    }

    /// <summary>The wind takes the dust off all pieces, from the first one on.</summary>
    public void ShowDust(CellView cell, List<CellView> cells)
    {
        SignalBus.OnPlayAudio?.Invoke("VS_mixer_dust");
        foreach (var (target, seconds) in ByDistance(cell, cells, 0.06f))
            if (target.MatchItem is { } item)
                Later(seconds, () =>
                {
                    ShowCopy(item.Cover.OrNone()?.SpriteImage, target.Position, target.Position + new Vector3(0.6f, 0.8f, 0f), 0.6f, 1f, 1.7f);
                    item.Cover.OrNone()?.GetComponent<ClipPlayer>()?.Play("Explode");
                    LightUp(target, cell);
                });
    }

    /// <summary>It rushes off to all four sides.</summary>
    public void ShowGhost(CellView cell, List<CellView> cells)
    {
        SignalBus.OnPlayAudio?.Invoke("VS_mixer_ghost");
        foreach (var end in cells.GroupBy(c => (Math.Sign(c.X - cell.X), Math.Sign(c.Y - cell.Y))).Select(way => way.MaxBy(c => Distance(cell, c))!))
            ShowCopy(cell.MatchItem?.SpriteImage, cell.Position, end.Position, 0.12f * Distance(cell, end), 1f, 1f);
        foreach (var (target, seconds) in ByDistance(cell, cells, 0.12f))
            Later(seconds, () => LightUp(target, cell));
    }

    /// <summary>Lightning from the bat to everything it hits. Returns the seconds that it takes.</summary>
    public float ShowBatLightning(CellView cell, List<CellView> cells)
    {
        SignalBus.OnPlayAudio?.Invoke("VS_lightning");
        foreach (var target in cells)
            if (target != cell && target.Exists)
            {
                Strike(cell.Position, target.Position);
                LightUp(target, cell);
            }
        return BatHold;
    }

    private static float Distance(CellView a, CellView b) => Vector2.Distance(new Vector2(a.X, a.Y), new Vector2(b.X, b.Y));

    private static IEnumerable<(CellView Cell, float Seconds)> ByDistance(CellView from, List<CellView> cells, float secondsPerCell) =>
        cells.Distinct().Select(cell => (cell, Distance(from, cell) * secondsPerCell));

    private void LightUp(CellView target, CellView source)
    {
        if (target.MatchItem is { } item && IsUnmarked(item))
            AttachLight(item, GetFXCommonLightType(source.MatchItem == null ? target : source));
    }

    /// <summary>A copy of a picture on the board that moves, changes its size and fades.</summary>
    private void ShowCopy(SpriteRenderer? picture, Vector3 from, Vector3 to, float seconds, float startScale, float endScale, float turn = 0f)
    {
        if (!picture.Alive())
            return;
        var copy = new SceneObject("copy", Transform).AddComponent<SpriteRenderer>();
        (copy.Sprite, copy.Size, copy.SortingOrder) = (picture.Sprite, picture.Size, CopyOrder);
        var t = copy.Transform;
        (t.Position, t.LocalScale, t.LocalEuler) = (from, new Vector3(startScale, startScale, 1f), new Vector3(0f, 0f, turn));
        t.MoveTo(to, seconds).SetEase(Ease.OutQuad);
        t.ScaleTo(new Vector3(endScale, endScale, 1f), seconds).SetEase(Ease.OutQuad);
        Tween.Run(seconds, time => copy.Color = Color.White.WithAlpha(1f - time * time)).BindTo(t.Object).OnComplete(() => EngineObject.Destroy(t.Object));
    }
}
