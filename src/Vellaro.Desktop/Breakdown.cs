using System.Numerics;

namespace Vellaro.Desktop;

/// Shown when the program cannot even load its first scene. Built in code, as no content can be relied on.
internal static class Breakdown
{
    private static readonly Dictionary<string, string> Texts = new()
    {
        ["en"] = "The game's files are damaged. Please reinstall it.",
        ["de"] = "Die Dateien des Spiels sind beschädigt. Bitte installiere es neu.",
        ["es"] = "Los archivos del juego están dañados. Instálalo de nuevo.",
        ["fr"] = "Les fichiers du jeu sont endommagés. Réinstalle-le.",
        ["ja"] = "ゲームのファイルが壊れています。もう一度インストールしてください。",
        ["ko"] = "게임 파일이 손상되었어요. 다시 설치해 주세요.",
        ["ru"] = "Файлы игры повреждены. Установи её заново.",
        ["zh"] = "游戏文件已损坏，请重新安装。",
    };

    /// Stays until the player closes the window.
    public static void Show(GameWindow? window, string why)
    {
        Log.Error(why);
        if (window == null)
            return;
        new SceneObject("camera").AddComponent<Camera>();
        var canvas = new SceneObject("canvas", ui: true).AddComponent<Canvas>();
        var rect = new SceneObject("text", canvas.Transform, ui: true).Rect!;
        rect.SizeDelta = new Vector2(900f, 900f);
        var text = rect.Object.AddComponent<Label>();
        (text.FontSize, text.IsRich, text.Text) = (48f, false, $"{Texts.GetValueOrDefault(App.Language.Split('-')[0], Texts["en"])}\n\n{why}");
        Host.Run(window);
    }
}
