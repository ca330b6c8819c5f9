namespace Vellaro.Test;

/// <summary>Cycles through a few options, one per press.</summary>
public class StepChoice : Component
{
    [Field] public List<string> Options = [];
    [Field] public Label? Label;
    private int _value;

    public int Value
    {
        get => _value;
        set
        {
            _value = value;
            Label!.Text = Options[value];
        }
    }

    protected override void OnCreated()
    {
        Value = 0;
        GetComponent<Button>()!.Clicked += () => Value = (Value + 1) % Options.Count;
    }
}
