namespace Vellaro.Match3.Services;

/// <summary>For scripts, which may prepare their own configuration here.</summary>
public class ConfigService : Singleton<ConfigService>
{
    /// <summary>Left for scripts to implement.</summary>
    public void InitConfig()
    {
    }
}
