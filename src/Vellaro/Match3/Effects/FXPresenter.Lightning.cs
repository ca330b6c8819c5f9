namespace Vellaro.Match3.Presenters;

/// <summary>Bolts from a piece to every cell it strikes.</summary>
public partial class FXPresenter
{
    public void ShowLightning(CellView cell, List<CellView> cells)
    {
        // The targets may include holes in the board, which get no bolt.
        foreach (var target in cells)
            if (target.Exists)
                Strike(cell.Position, target.Position);
    }

    /// <summary>Half the distance in cells, and the angle: a cell one row up is at +90 degrees.</summary>
    public void GetAngleAndLength(CellView cell0, CellView cell1, ref float angleResult, ref float lengthResult)
    {
        var way = new Vector2(cell1.X - cell0.X, cell1.Y - cell0.Y);
        lengthResult = way.Length() / 2f;
        var angle = way == Vector2.Zero ? 0f : MathF.Acos(way.X / way.Length()) * 180f / MathF.PI;
        angleResult = way.Y > 0f ? -angle : angle;
    }

    private void Strike(Vector3 start, Vector3 end)
    {
        if (_fxConfig is not { } config || Spawn(FXType.FX_LightningPath, start) is not { } bolt)
            return;
        bolt.Transform.LocalScale = Vector3.One;
        var view = bolt.GetComponent<FXLightningView>();
        view?.SetAlpha(0f);
        view?.SetStartPoint(start);
        view?.SetEndPoint(start);
        Tween.Run(config.LightningExpandDuration, t => view?.SetEndPoint(t >= 1f ? end : start + new Vector3(end.X - start.X, end.Y - start.Y, 0f) * t))
            .OnStart(() => view?.SetAlpha(1f))
            .OnComplete(() => Later(config.LightningDuration, () =>
                Tween.Run(config.LightningHideDuration, t => view?.SetAlpha(1f - t)).OnComplete(() =>
                {
                    view?.SetStartPoint(start);
                    view?.SetEndPoint(start);
                    RemoveFX(bolt);
                })));
        SpawnFor(FXType.FX_LightningDot, end, 0.5f);
    }
}
