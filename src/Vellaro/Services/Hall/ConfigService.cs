namespace Vellaro.Match3.Services;

/// For scripts, which may prepare configuration of their own here.
public class ConfigService : Singleton<ConfigService>
{
    /// Scripts fill it.
    public void InitConfig()
    {
    }
}
