namespace Vellaro.Match3.Datas;

// The avatars and flags that the profile editor offers.

public class AvataConfig
{
    public int id { get; set; }  // 0: the player's own photo
    public string? avataIcon { get; set; }
}

public class FlagConfig
{
    public int id { get; set; }
    public string? flag { get; set; }  // a country code
}

/// <summary>What one cell of the editor's lists shows.</summary>
public class ChangeAvataData
{
    public string? someText;
    public FlagConfig? flagConfig;
    public AvataConfig? avataConfig;
    public event Action<bool>? selectedChanged;
    private bool _selected;

    public bool Selected
    {
        get => _selected;
        set
        {
            if (_selected == value) return;
            _selected = value;
            selectedChanged?.Invoke(value);
        }
    }
}
