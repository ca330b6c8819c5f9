/// <summary>Changes the sorting order of a whole effect; its renderers keep their relative order.</summary>
public class RendererOrder : Component
{
    [Field] private Renderer[] _renderers = [];
    [Field] private int[] _orders = [];

    public void SetOrder(int order)
    {
        for (var i = 0; i < _renderers.Length; i++)
            _renderers[i].SortingOrder = order + (i < _orders.Length ? _orders[i] : 0);
    }
}

/// <summary>Moves an effect to the front and back again.</summary>
public class FXSortingOrderLayer : Component
{
    [Field] private SpriteRenderer[] _spriteRenderers = [];

    private int[] _renderersOriOrders = [];
    private string[] _renderersOriLayers = [];

    public void SetOrderFront(int addOrder = 80)
    {
        foreach (var renderer in _spriteRenderers)
            renderer.SortingOrder += addOrder;
    }

    public void SetOrderDefault()
    {
        for (var i = 0; i < _renderersOriOrders.Length; i++)
            _spriteRenderers[i].SortingOrder = _renderersOriOrders[i];
    }

    public void SetLayerFront()
    {
        foreach (var renderer in _spriteRenderers)
            renderer.SortingLayer = SortingLayers.Skill;
    }

    public void SetLayerDefault()
    {
        for (var i = 0; i < _renderersOriLayers.Length; i++)
            _spriteRenderers[i].SortingLayer = _renderersOriLayers[i];
    }

    protected override void OnCreated()
    {
        _renderersOriOrders = [.. _spriteRenderers.Select(r => r.SortingOrder)];
        _renderersOriLayers = [.. _spriteRenderers.Select(r => r.SortingLayer)];
    }
}

/// <summary>The light around a piece that shines again: it is drawn behind the piece, and its stars in front.</summary>
public class MoonLightItemEffect : Component
{
    [Field] private Particles? _circleParticle;
    [Field] private Particles? _smokeParticle;
    [Field] private Particles? _starParticle;

    public void ChangeOrder(string itemOrderName, int itemOrder)
    {
        foreach (var (particles, order) in new[] { (_circleParticle, -1), (_smokeParticle, -1), (_starParticle, 1) })
            if (particles.Alive())
            {
                (particles.SortingLayer, particles.SortingOrder) = (itemOrderName, itemOrder + order);
                particles.Play();
            }
    }
}
