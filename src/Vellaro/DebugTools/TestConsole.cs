namespace Vellaro.Test;

/// <summary>The last lines of the log, above the game.</summary>
public class TestConsole : Component
{
    private const int Most = 40, LongestLine = 160;

    private readonly Queue<string> _lines = [];

    [Field] public SceneObject? Log;
    [Field] public Label? Label;
    [Field] public Button? Button;

    protected override void OnCreated()
    {
        Orrin.Log.Received += Hear;
        Button!.Clicked += () =>
        {
            Log!.SetActive(!Log.ActiveSelf);
            Show();
        };
    }

    protected override void OnDestroyed() => Orrin.Log.Received -= Hear;

    /// <summary>Once per step is enough.</summary>
    protected override void OnUpdate()
    {
        if (Log!.ActiveSelf)
            Show();
    }

    private void Show()
    {
        lock (_lines)
            Label!.Text = _lines.Count > 0 ? string.Join('\n', _lines) : "Nothing was logged since F1.";
    }

    /// <summary>Called on any thread.</summary>
    private void Hear(string text, string stack, LogKind kind)
    {
        lock (_lines)
        {
            _lines.Enqueue($"{kind}: {(text.Length > LongestLine ? text[..LongestLine] : text)}");
            if (_lines.Count > Most)
                _lines.Dequeue();
        }
    }
}
