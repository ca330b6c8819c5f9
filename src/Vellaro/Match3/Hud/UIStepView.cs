namespace Vellaro.Match3.Views;

/// <summary>Up to three markers for the moves left in a turn.</summary>
public class UIStepView : Component
{
    [Field] private SceneObject _step1ParentGo = null!;
    [Field] private SceneObject _step2ParentGo = null!;
    [Field] private SceneObject _step3ParentGo = null!;
    [Field] private SceneObject _step1Go = null!;
    [Field] private SceneObject _step2Go = null!;
    [Field] private SceneObject _step3Go = null!;

    private readonly List<SceneObject> _logicStep = [];
    private List<Image> _imgs = [];

    private SceneObject[] Slots => [_step1ParentGo, _step2ParentGo, _step3ParentGo];
    private SceneObject[] Markers => [_step1Go, _step2Go, _step3Go];

    public void Init(int maxStep)
    {
        _imgs = Object.GetComponentsInChildren<Image>(true);
        _logicStep.Clear();
        if (maxStep <= 0)
            return;
        for (var i = 0; i < Slots.Length; i++)
            Slots[i].SetActive(i < maxStep);
        _logicStep.AddRange(Markers.Take(maxStep));
    }

    public void UpdateStep(int stepLeft)
    {
        if (stepLeft < 0)
            return;
        for (var step = Markers.Length; step > 0; step--)
            SetStep(step, step <= stepLeft);
    }

    public Vector3 GetStepPos(int stepIndex)
    {
        if (stepIndex <= 0)
        {
            VLDebug.LogError("Step Pos Error!");
            return Vector3.Zero;
        }
        if (stepIndex > Markers.Length)
        {
            VLDebug.LogError("Step Pos Greater than 3!");
            stepIndex = Markers.Length;
        }
        return Markers[stepIndex - 1].OrNone()?.Transform.Position ?? Vector3.Zero;
    }

    public void SetImgColorDark() => SetColor(Defines.ColorVal.DarkColor);
    public void SetImgColorBright() => SetColor(Defines.ColorVal.BrightColor);

    private void SetStep(int stepIndex, bool isActive)
    {
        if (stepIndex <= _logicStep.Count)
            _logicStep[stepIndex - 1].OrNone()?.SetActive(isActive);
    }

    private void SetColor(Color color)
    {
        foreach (var image in _imgs)
            image.Color = color;
    }
}
