using System.Text.RegularExpressions;

namespace Vellaro.Tools;

public enum BinaryInputType
{
    None,
    Decimalism,
    Hexadecimal,
}

/// <summary>Accepts only decimal or hexadecimal digits, typed or pasted.</summary>
public class InputLimitField : InputField
{
    public const string DecimalismPattern = "[0-9]$";
    public const string HexadecimalPattern = "[0-9A-F]$";

    [Field] private BinaryInputType m_BinaryInputType;

    private string m_LastText = "";

    /// <summary>Before a change, the current text is checked once more by the old rule.</summary>
    public BinaryInputType binaryInputType
    {
        get => m_BinaryInputType;
        set
        {
            if (value != m_BinaryInputType)
                OnFieldValueChanged(Text);
            m_BinaryInputType = value;
        }
    }

    /// <summary>Undoes changes that contain invalid characters.</summary>
    public void OnFieldValueChanged(string input)
    {
        if (m_BinaryInputType == BinaryInputType.Hexadecimal)
            input = input.ToUpperInvariant();
        if (!IsRight(input))
            input = input[..Math.Min(input.Length, m_LastText.Length)] is var cut && IsRight(cut) ? cut : m_LastText;
        m_LastText = input;
        SetWithoutNotify(input);
    }

    private bool IsRight(string text) => m_BinaryInputType == BinaryInputType.None
        || text.All(c => Regex.IsMatch($"{c}", m_BinaryInputType == BinaryInputType.Hexadecimal ? HexadecimalPattern : DecimalismPattern));

    protected override void OnStarted()
    {
        SetWithoutNotify("");
        Changed -= OnFieldValueChanged;
        Changed += OnFieldValueChanged;
    }
}
