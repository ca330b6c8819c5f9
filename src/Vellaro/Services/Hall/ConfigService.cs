namespace Vellaro.Match3.Services;

/// For scripts, which may prepare their own configuration here.
public class ConfigService : Singleton<ConfigService>
{
    /// Left for scripts to implement.
    public void InitConfig()
    {
    }
}
