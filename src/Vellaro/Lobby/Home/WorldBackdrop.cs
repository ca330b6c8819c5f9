namespace Vellaro.Match3.Views;

/// <summary>Keeps a picture behind the world as large as the camera's view, whatever the shape of the window.</summary>
public class WorldBackdrop : Component
{
    [Field] private Camera? _camera;

    protected override void OnLateUpdate()
    {
        if (!_camera.Alive() || GetComponent<SpriteRenderer>() is not { } picture)
            return;
        var (height, size) = (2f * _camera.Size, picture.Size);
        var scale = Math.Max(1f, Math.Max(height * Camera.Aspect / size.X, height / size.Y));
        if (Transform.LocalScale.X != scale)
            Transform.LocalScale = new Vector3(scale, scale, 1f);
    }
}
