namespace Vellaro.Match3.Views;

/// <summary>`UICommonTipView` without a script, for use before any scripts are loaded.</summary>
public class UIMonoTipView : Component
{
    [Field] private Label? _titleText;
    [Field] private Label? _contentText;
    [Field] private Label? _btnText;
    [Field] private Button? _btn;

    public void Open(string title, string content, string btnContent, Action? onClick, bool padding = false)
    {
        SetText(_titleText, title);
        SetText(_contentText, content);
        SetText(_btnText, btnContent);
        if (_contentText.Alive())
            _contentText.Align = padding ? TextAlign.Left : TextAlign.Center;
        if (_btn.Alive())
            _btn.Clicked += () =>
            {
                SignalBus.OnPlayAudio?.Invoke("AL_Normal_Click");
                onClick?.Invoke();
                Close();
            };
        Object.SetActive(true);
    }

    public void Close() => EngineObject.Destroy(Object);

    private static void SetText(Label? label, string text)
    {
        if (label.Alive())
            label.Text = text;
    }
}
