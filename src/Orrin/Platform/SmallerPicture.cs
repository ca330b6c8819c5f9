using System.Numerics;
using Raylib_cs;

namespace Orrin;

/// <summary>On weak devices, the window's picture is drawn smaller and then stretched.</summary>
internal sealed class SmallerPicture
{
    private uint _target, _texture;
    private Vector2 _size, _window;
    private bool _isDrawn;

    /// <summary>Where to draw the next picture for a window of this size, and how large. 0 is the window itself.</summary>
    public (uint Target, Vector2 Size) Begin(Vector2 window)
    {
        _isDrawn = Screen.Sharpness < 1f;
        if (!_isDrawn)
            return (0, window);
        _window = window;
        var size = Vector2.Round(window * Screen.Sharpness);
        if (size != _size)
            Renew(size);
        return (_target, _size);
    }

    /// <summary>Does nothing if the window itself was drawn.</summary>
    public void Stretch()
    {
        if (!_isDrawn)
            return;
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, (int)_window.X, (int)_window.Y);
        Rlgl.DisableColorBlend();
        var picture = new Texture2D { Id = _texture, Width = (int)_size.X, Height = (int)_size.Y, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 };
        // Pictures drawn into textures are upside down for the library.
        Raylib.DrawTexturePro(picture, new Rectangle(0f, 0f, _size.X, -_size.Y), new Rectangle(0f, 0f, _window.X, _window.Y), Vector2.Zero, 0f, Raylib_cs.Color.White);
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableColorBlend();
    }

    private void Renew(Vector2 size)
    {
        if (_target != 0)
        {
            Rlgl.UnloadFramebuffer(_target);
            Rlgl.UnloadTexture(_texture);
        }
        _size = size;
        (_target, _texture) = GlDevice.MakeTarget((int)size.X, (int)size.Y);
    }
}
