using Vellaro.Test;
using System.Globalization;

/// <summary>Settings that a developer can change while the game runs: speed, frame rate, logging, and a fresh start.</summary>
[NoHotfix]
public class TestSpeedPresenter : Component
{
    private const int FastestPace = 10, MostFrames = 144, UsualFrames = 30;

    [Field] private Button _speedBtn = null!;
    [Field] private Toggle _consoleToggle = null!;
    [Field] private CanvasGroup? _consoleRaycaster;
    [Field] private CanvasGroup _consoleBtnCGroup = null!;
    [Field] private SceneObject _changePnl = null!;
    [Field] private InputField _timeInputField = null!;
    [Field] private InputField _frameInputField = null!;
    [Field] private StepChoice _dropdown = null!;
    [Field] private Button _applyBtn = null!;
    [Field] private Button _delectBtn = null!;
    private string localFilePath = "";

    protected override void OnStarted()
    {
        localFilePath = Path.Combine(Folders.Data, "popwindow.json");
        _changePnl.SetActive(false);
        _consoleToggle.SetWithoutNotify(false);
        SetConsoleVisible(false);
        VLDebug.Init(VLLogLevel.Verbose, -1);
        _speedBtn.Clicked += Open;
        _applyBtn.Clicked += Apply;
        _delectBtn.Clicked += DeleteAll;
        Object.KeepAcrossScenes();
        Object.SetActive(false);
    }

    private static VLLogSaver? Saver => Scenes.FindObject<VLLogSaver>();

    private void Open()
    {
        _changePnl.SetActive(true);
        _timeInputField.Text = Time.Scale.ToString(CultureInfo.InvariantCulture);
        _frameInputField.Text = App.TargetFrameRate.ToString(CultureInfo.InvariantCulture);
        if (Saver is { } saver)
            _dropdown.Value = Math.Min((int)saver.LogLevel, (int)VLLogLevel.Error);
        SetConsoleVisible(_consoleToggle.IsOn);
    }

    private void Apply()
    {
        var pace = Read(_timeInputField);
        if (pace < 0)
            _speedBtn.Object.SetActive(false);
        if (Saver is { } saver)
        {
            saver.LogLevel = (VLLogLevel)_dropdown.Value;
            VLDebug.Init(saver.LogLevel, -1);
        }
        SetConsoleVisible(_consoleToggle.IsOn);
        TansyTools.Instance.SetTimeScale(pace is > 0 and <= FastestPace ? pace : 1);
        TansyTools.Instance.SetApplicationTargetFrameRate(Read(_frameInputField) is > 0 and <= MostFrames and var frames ? frames : UsualFrames);
        _changePnl.SetActive(false);
    }

    private void DeleteAll()
    {
        Preferences.DeleteAll();
        File.Delete(localFilePath);
        TansyTools.Instance.QuitGame();
    }

    private void SetConsoleVisible(bool isVisible)
    {
        (_consoleBtnCGroup.Alpha, _consoleBtnCGroup.CatchesPointer) = (isVisible ? 1f : 0f, isVisible);
        if (!isVisible)
            _consoleRaycaster.OrNone()?.Object.SetActive(false);
    }

    private static int Read(InputField field) => int.TryParse(field.Text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var n) ? n : 0;
}
