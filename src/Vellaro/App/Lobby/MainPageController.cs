namespace Vellaro.Match3;

/// The lobby's main screen.
public class MainPageController : SceneSingleton<MainPageController>
{
    [Field] public UIRect? CanvasRtsfm;
}
