namespace Orrin.Tests;

public sealed class LimiterTests
{
    private static float[] Hum(float loudness, double seconds) =>
        [.. Enumerable.Range(0, (int)(seconds * SoundFile.Rate)).SelectMany(i => Enumerable.Repeat(loudness * MathF.Sin(i * 0.05f), 2))];

    [Fact]
    public void Only_loud_parts_are_turned_down_and_the_volume_recovers()
    {
        var limiter = new Limiter();
        var quiet = Hum(0.8f, 0.1);
        limiter.Process(quiet);
        Assert.Equal(Hum(0.8f, 0.1), quiet);

        var loud = Hum(8f, 0.1);
        limiter.Process(loud);
        Assert.InRange(loud.Max(MathF.Abs), 0.8f, 0.944f);
        Assert.False(limiter.IsResting);

        var after = Hum(0.8f, 0.5);
        limiter.Process(after);
        Assert.InRange(after[..1000].Max(MathF.Abs), 0.01f, 0.2f);
        Assert.Equal(Hum(0.8f, 0.5)[^1000..], after[^1000..]);
        Assert.True(limiter.IsResting);
    }
}
