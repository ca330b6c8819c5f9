/*
 * Animates an atlas image by counting spriteIndex up or down and turning it into a sprite name.
 * OnUpdate gathers unscaled time, moves the index when a frame is due and handles the ends of the
 * range by playMode. ChangeAnimation then clamps the index and sets SpriteName, whose setter
 * fetches the sprite.
 */
namespace ZEPHEngine.UI;

public enum UIAtlasImageAnimationMode
{
    Once,
    Loop,
    Pingpong,
}

/// <summary>Plays the sprites of an atlas that are named with a prefix and a number. Advances at most one frame per step.</summary>
public class UIAtlasImageAnimation : UIAtlasImage
{
    [Field] public bool isSetNativeSize;

    /// <summary>Frames per second; 0 stops the animation.</summary>
    [Field] public int frameRate = 8;
    [Field] public bool autoPlayOnAwake = true;
    [Field] public UIAtlasImageAnimationMode playMode = UIAtlasImageAnimationMode.Loop;
    [Field] public string spriteNamePrefix = "";
    [Field] public int spriteIndex;
    [Field] public int spriteStartIndex;
    [Field] public int spriteEndIndex;

    private float frameTime;
    private float elapseTime;
    private bool isPlaying;
    private bool isForward = true;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The length of a frame is taken once, here: 8 frames per second give 0.125 seconds.
        if (frameRate != 0)
            frameTime = 1f / frameRate;
        if (!autoPlayOnAwake)
            return;
        isPlaying = true;
        ChangeAnimation();
    }

    public void Play() => isPlaying = true;

    public void PlayAt(int index)
    {
        (isPlaying, spriteIndex) = (true, index);
        ChangeAnimation();
    }

    public void Stop() => (isPlaying, elapseTime) = (false, 0f);

    public void StopAt(int index)
    {
        Stop();
        spriteIndex = index;
        ChangeAnimation();
    }

    public void ChangeAnimation()
    {
        // The upper bound is applied first, so spriteStartIndex wins in a reversed range. With a
        // range of 1 to 4, index 9 becomes 4 and 0 becomes 1.
        spriteIndex = Math.Max(Math.Min(spriteIndex, spriteEndIndex), spriteStartIndex);
        var name = spriteNamePrefix + spriteIndex;
        if (name == SpriteName)
            return;
        SpriteName = name;
        // The new sprite is already in place, so the size taken is that of the new frame.
        if (isSetNativeSize)
            SetNativeSize();
    }

    protected override void OnUpdate()
    {
        if (!isPlaying || frameRate <= 0)
            return;
        elapseTime += Time.UnscaledDelta;
        if (elapseTime < frameTime - 1e-4f)
            return;
        spriteIndex += isForward ? 1 : -1;
        if (spriteIndex > spriteEndIndex)
            switch (playMode)
            {
                // Turning to the neighbour keeps the end frame from showing twice: 1 to 3 plays 1,
                // 2, 3, 2, 1, 2. In a range of one frame both turns happen in the same step, and
                // ChangeAnimation clamps the index back.
                case UIAtlasImageAnimationMode.Pingpong:
                    (spriteIndex, isForward) = (spriteEndIndex - 1, false);
                    break;
                case UIAtlasImageAnimationMode.Loop:
                    spriteIndex = spriteStartIndex;
                    break;
                // The last sprite stays on show, since ChangeAnimation is skipped once isPlaying
                // is false.
                default:
                    isPlaying = false;
                    break;
            }
        if (spriteIndex < spriteStartIndex)
        {
            if (playMode != UIAtlasImageAnimationMode.Pingpong)
            {
                Stop();
                return;
            }
            (spriteIndex, isForward) = (spriteStartIndex + 1, true);
        }
        if (isPlaying)
            ChangeAnimation();
        elapseTime = 0f;
    }
}
