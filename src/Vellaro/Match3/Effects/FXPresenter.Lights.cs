using Vellaro.Match3.Effects;

namespace Vellaro.Match3.Presenters;

/// <summary>The shared light that marks cells, and the drawing order of effects.</summary>
public partial class FXPresenter
{
    /// <summary>Behind the pieces.</summary>
    private const int LightOrder = 50;
    private const float OffSeconds = 0.17f;

    public FXType GetFXCommonLightType(ColorType color) => ColourFamily.Light.Of(color, _netService.IsLeader);
    public FXType GetFXCommonLightType(CellView cell) => GetFXCommonLightType(cell.MatchItem?.ColorType ?? ColorType.None);

    /// <summary>With a duration of 0 the light stays until the caller removes it.</summary>
    public ClipPlayer? ShowLight(FXType fxType, Vector3 pos, float duration, int orderInLayer) =>
        ShowLight(fxType, pos, duration, orderInLayer, "Default", null);

    public ClipPlayer? ShowCobraLight(FXType fxType, Vector3 pos, float duration, int orderInLayer, Action? onComplete) =>
        ShowLight(fxType, pos, duration, orderInLayer, "Create", onComplete);

    public ClipPlayer? CreateCommonLight(FXType fxType, Vector3 pos, int orderInLayer) =>
        ShowLight(fxType, pos, 0f, orderInLayer, "Default", null);

    /// <summary>A light that moves with the piece and disappears with it.</summary>
    public void InstantiateFXCommonLightExternal(CellView cellView)
    {
        if (cellView.MatchItem is { IsExploding: false, transform: { Exists: true } } item)
            AttachLight(item, GetFXCommonLightType(cellView));
    }

    public void ChangeOrder(SceneObject? fx, int orderInLayer)
    {
        foreach (var renderer in fx.OrNone()?.GetComponentsInChildren<Renderer>() ?? [])
            renderer.SortingOrder = orderInLayer;
    }

    /// <summary>Raises a whole effect so that its lowest layer gets the given order.</summary>
    public void ChangeIncreaseMinOrderLayer(SceneObject? obj, int orderLayer)
    {
        var renderers = obj.OrNone()?.GetComponentsInChildren<Renderer>() ?? [];
        if (renderers.Count == 0)
            return;
        var lift = orderLayer - renderers.Min(r => r.SortingOrder);
        foreach (var renderer in renderers)
            renderer.SortingOrder += lift;
    }

    /// <summary>Exploding pieces get no light: they would still carry it when reused. Pieces that can't explode would never lose
    /// it.</summary>
    private void AttachLight(ItemView item, FXType type)
    {
        if (item.IsExploding || !item.CanExplode() || item.transform is not { Exists: true } t || _battleResourceLoader.InstantiateFX(type, t.Position, t.Euler, t) is not { } light)
            return;
        item.CreateExternal(light.Transform);
        light.GetComponent<ClipPlayer>()?.Play("Default", false);
    }

    private ClipPlayer? ShowLight(FXType type, Vector3 position, float duration, int order, string state, Action? onComplete)
    {
        if (Spawn(type, position) is not { } light)
            return null;
        var player = light.GetComponent<ClipPlayer>();
        ChangeOrder(light, order);
        if (player != null)
        {
            player.Speed = 1f;
            player.Play(state, false);
        }
        if (duration > 0f)
            Later(duration, () =>
            {
                player?.Play("Off");
                Later(OffSeconds, () =>
                {
                    onComplete?.Invoke();
                    RemoveFX(light);
                });
            });
        return player;
    }
}
