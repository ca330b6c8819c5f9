namespace Vellaro.Match3.Managers;

/// <summary>Tells the player why the server refused a request.</summary>
public class ErrorCodeManager : Singleton<ErrorCodeManager>
{
    private const string WithoutText = "需要添加对应code到配置中。。。";
    private const float SecondsToRead = 3f;

    /// <summary>Codes that have their own text.</summary>
    public readonly List<int> Code = [];

    public void showCode(int code)
    {
        var text = HasText(code) ? TansyTools.Instance.GetLocalizedString($"tip.error.code_{code}") : WithoutText;
        UILoadingView.instance.OrNone()?.OpenPromp(text.Contains("error", StringComparison.Ordinal) ? $"Error:{code}" : text, SecondsToRead);
    }

    /// <summary>Says it also for codes without a text.</summary>
    internal void Tell(int code)
    {
        if (HasText(code))
            showCode(code);
        else
            TansyTools.Instance.OpenTextTip(TansyTools.Instance.GetLocalizedString(Defines.LocalLizedKey.GetInfoFail), null);
    }

    public bool HasText(int code)
    {
        if (Code.Count == 0)
            AddCode();
        return Code.Contains(code);
    }

    public void AddCode() => Code.AddRange([500, 507, 4129, 4130, 4131, 4132, 4135]);
}
