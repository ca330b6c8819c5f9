namespace Orrin;

/// <summary>The window's drawing area in pixels.</summary>
public static class Screen
{
    public static int Width { get; private set; } = 540;
    public static int Height { get; private set; } = 960;

    /// <summary>The area free of notches and rounded corners, in pixels from the lower left; the whole window on a desktop.</summary>
    public static RectF SafeArea { get; set; } = new(0f, 0f, 540f, 960f);

    /// <summary>The share of the window's pixels, in each direction, that are drawn before the picture is stretched. Less than 1 on weak
    /// devices.</summary>
    public static float Sharpness { get; set; } = 1f;

    public static event Action? Resized;

    public static void SetSize(int width, int height)
    {
        if (width <= 0 || height <= 0 || (width, height) == (Width, Height))
            return;
        (Width, Height) = (width, height);
        SafeArea = new RectF(0f, 0f, width, height);
        Guard.Run(Resized);
    }
}
