using Vellaro.Match3.Tools;

namespace Vellaro.Tests;

public class PlacingTests
{
    [Theory]
    [InlineData(AnchorPresets.TopRight, "1 1", "1 1")]
    [InlineData(AnchorPresets.MiddleLeft, "0 0.5", "0 0.5")]
    [InlineData(AnchorPresets.BottomCenter, "0.5 0", "0.5 0")]
    [InlineData(AnchorPresets.VertStretchRight, "1 0", "1 1")]
    [InlineData(AnchorPresets.HorStretchTop, "0 1", "1 1")]
    [InlineData(AnchorPresets.BottomStretch, "0.5 0.5", "0.5 0.5")]
    public void A_preset_sets_both_anchors_and_the_place(AnchorPresets preset, string min, string max)
    {
        var rect = new SceneObject("rect", ui: true).Rect!;
        rect.SetAnchor(preset, 3, -4);
        Assert.Equal((min, max, new Vector2(3f, -4f)), ($"{rect.AnchorMin.X} {rect.AnchorMin.Y}", $"{rect.AnchorMax.X} {rect.AnchorMax.Y}", rect.AnchoredPosition));
    }

    [Fact]
    public void A_moving_texture_does_not_change_the_shared_material()
    {
        var shared = new Material("Scrolling") { TextureOffset = new Vector2(0.9f, 0f) };
        var image = new SceneObject("tile", ui: true).AddComponent<Image>();
        image.Material = shared;
        var tile = image.Object.AddComponent<TileMovement>();
        (tile.xSpeed, tile.ySpeed) = (50f, -1f);
        var seen = new List<float>();
        for (var i = 0; i < 3; i++)
        {
            GameLoop.Step();
            seen.Add(MathF.Round(image.Material!.TextureOffset.X, 3));
        }
        Assert.Equal([1.4f, 0.9f, 1.4f], seen);
        Assert.Equal(0.9f, shared.TextureOffset.X);
        EngineObject.DestroyNow(image.Object);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_shine_moves_across_once_and_back(bool isEffect)
    {
        var image = new SceneObject("gem", ui: true).AddComponent<Image>();
        if (isEffect)
            image.Object.AddComponent<Vellaro.Tools.VLUIShine>();
        else
            image.Material = new Material("Shine");
        image.Object.AddComponent<Vellaro.Tools.VLEffectPlayer>().Pingpong = true;
        GameLoop.Steps(30);
        Assert.InRange(image.Material!.GetFloat("_Location"), 0.4f, 0.6f);
        GameLoop.Steps(60);
        Assert.InRange(image.Material.GetFloat("_Location"), 0.4f, 0.6f);
        GameLoop.Steps(40);
        Assert.Equal(0f, image.Material.GetFloat("_Location"));
        EngineObject.DestroyNow(image.Object);
    }

    [Fact]
    public void An_effect_brought_to_the_front_can_return_to_its_old_layer()
    {
        var effect = new SceneObject("effect");
        effect.SetActive(false);
        var part = effect.AddComponent<SpriteRenderer>();
        part.SortingOrder = 7;
        var layer = effect.AddComponent<FXSortingOrderLayer>();
        typeof(FXSortingOrderLayer).GetField("_spriteRenderers", System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic)!
            .SetValue(layer, new[] { part });
        effect.SetActive(true);
        var usual = part.SortingLayer;
        layer.SetOrderFront();
        layer.SetOrderFront();
        layer.SetLayerFront();
        Assert.Equal((167, SortingLayers.Skill), (part.SortingOrder, part.SortingLayer));
        layer.SetOrderDefault();
        layer.SetLayerDefault();
        Assert.Equal((7, usual), (part.SortingOrder, part.SortingLayer));
        EngineObject.DestroyNow(effect);
    }
}
