using System.Text.Json;

namespace Vellaro.Match3.Views;

/// <summary>Shown while a battle loads: explains the board's special element or mode.</summary>
public class UILoadingGame : Component
{
    private const int UsualElement = 501;

    /// <summary>A single mode covers all guests; its ratio tells which one it is.</summary>
    private const int Guests = (int)ModeType.SpecialMaker;

    [Field] private Image? _itemIcon;
    [Field] private Label? _docTxt;

    protected override void OnStarted()
    {
        LocalDataManager.Instance.SetLoadingState(0);
        var key = $"icon_{SpecialOf(BattleInfo.InitInfo)}";
        if (_itemIcon.Alive())
            ConfigResourceLoader.Instance.LoadAssetAsync(Object, AssetType.ConfigImage, key, sprite => _itemIcon.Sprite = sprite);
        if (_docTxt.Alive())
            _docTxt.Text = TansyTools.Instance.GetLocalizedString(key);
    }

    private static int SpecialOf(WInitBattleInfoResult? start)
    {
        try
        {
            return Json.Read<UnusualData>(start?.elementDesc) is { id: not 0 and var id } ? id
                : Json.Read<List<ModeData>>(start?.modeDesc) is [{ } mode, ..] ? mode.id == Guests ? Guests * 100 + mode.ratio : mode.id
                : UsualElement;
        }
        catch (JsonException e)
        {
            VLDebug.LogWarning($"The battle's element or mode does not read: {e.Message}");
            return UsualElement;
        }
    }
}
