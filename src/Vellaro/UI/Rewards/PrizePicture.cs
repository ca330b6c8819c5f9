using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Shared by all prize views.</summary>
internal static class PrizePicture
{
    public static void Load(Image? image, IdConfig? item, int count) => Load(image, AssetType.ConfigImage, item?.IconOf(count));

    /// <summary>Sets the sprite once it has loaded, if the image still exists.</summary>
    public static void Load(Image? image, AssetType type, string? icon)
    {
        if (image.Alive() && icon != null)
            ConfigResourceLoader.Instance.LoadAssetAsync(image.Object, type, icon, sprite =>
            {
                if (image.Alive())
                    image.Sprite = sprite;
            });
    }

    /// <summary>Plays the entrance, then the idle animation.</summary>
    public static IEnumerator Appear(ClipPlayer? player, double seconds)
    {
        yield return null;
        player.OrNone()?.Play("Default");
        for (var left = Time.ToSteps(seconds); left > 0; left--)
            yield return null;
        player.OrNone()?.Play("Idle");
    }

    /// <summary>How many games or how long the player is on fire; null for other items.</summary>
    public static string? FireWords(IdConfig? item) => item == null ? null : Match3Util.GetIdType(item.id) switch
    {
        IdType.Firecount => $"{item.param} {TansyTools.Instance.GetLocalizedString("reward.onfire.games")}",
        IdType.Firetime => TansyTools.Instance.GetDayTimeLeft(int.TryParse(item.param, out var seconds) ? seconds : 0),
        _ => null,
    };

    /// <summary>The animated emote; null without a template or for an unknown id.</summary>
    public static SceneObject? Emote(UIExpressionItemBase? template, int id, Transform? parent)
    {
        if (!template.Alive() || ConfigResourceLoader.Instance.GetExpressionConfig(id) is not { } emote)
            return null;
        var item = Templates.Instantiate(template, parent);
        item.Object.SetActive(true);
        item.Init(emote);
        return item.Object;
    }

    /// <summary>Makes the button explain the prize when pressed.</summary>
    public static void Explain(Button? button, UIClickInfoView? bubble, BaseCommodity prize)
    {
        if (!button.Alive())
            return;
        button.RemoveAllListeners();
        button.Clicked += () =>
        {
            SignalBus.OnPlayAudio?.Invoke("AL_Normal_Click");
            Explain(button.Transform, bubble, prize.id, prize.count);
        };
    }

    /// <summary>Without a bubble of its own, the lobby's appears beside the picture.</summary>
    public static void Explain(Transform picture, UIClickInfoView? bubble, int id, int count)
    {
        if (bubble.Alive())
            bubble.showClickInfo(id, count);
        else
            UITipsView.Instance.OrNone()?.showClickInfo_rect(picture, id, count);
    }
}
