namespace TansyGames.ZoGameSDK;

public static class MathTools
{
    private const float Largest = float.MaxValue, Lowest = float.MinValue;

    public static bool IsIntNumberic(string? text) => int.TryParse(text, out _);
    public static bool IsFloatNumeric(string? text) => float.TryParse(text, out _);

    public static int SafeAdd(int left, int right, int max = int.MaxValue) => (int)Math.Clamp((long)left + right, int.MinValue, max);
    public static float SafeAdd(float left, float right, float max = Largest) => Math.Clamp(left + right, Lowest, max);
    public static int SafeReduce(int left, int right, int min = int.MinValue) => (int)Math.Clamp((long)left - right, min, int.MaxValue);
    public static float SafeReduce(float left, float right, float min = Lowest) => Math.Clamp(left - right, min, Largest);
    public static float SafeMultiply(float left, float right, float min = Lowest, float max = Largest) => Math.Clamp(left * right, min, max);
    public static float SafeDivide(float left, float right, float min = Lowest, float max = Largest) => Math.Clamp(left / right, min, max);

    public static float SafePercentage(float left, float right, float min = Lowest, float max = Largest) =>
        right == 0f ? 0f : Math.Clamp(left / right * 100f, min, max);

    // On the ground plane, ignoring height.

    public static Vector2 ToVector2_Horizontal(Vector3 position) => new(position.X, position.Z);
    public static float DistanceSquare(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b);
    public static float DistanceSquare(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b);
    public static float DistanceSquare_Horizontal(Vector3 a, Vector3 b) => DistanceSquare(ToVector2_Horizontal(a), ToVector2_Horizontal(b));
    public static float Distance_Horizontal(Vector3 a, Vector3 b) => MathF.Sqrt(DistanceSquare_Horizontal(a, b));

    /// <summary>Degrees, positive when `to` is clockwise as seen from above.</summary>
    public static float Angle_Horizontal(Vector3 from, Vector3 to)
    {
        var (a, b) = (ToVector2_Horizontal(from), ToVector2_Horizontal(to));
        var lengths = a.Length() * b.Length();
        if (lengths < 1e-15f)
            return 0f;
        var angle = MathF.Acos(Math.Clamp(Vector2.Dot(a, b) / lengths, -1f, 1f)) * 180f / MathF.PI;
        return VectorCross(b, a) >= 0f ? angle : -angle;
    }

    public static float GetLinearFunctionValue(float k, float b, float x) => k * x + b;

    /// <summary>Twice the area between them, positive when `b` is to the left of `a`.</summary>
    public static float VectorCross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    public static float VectorCross_Horizontal(Vector3 a, Vector3 b) => VectorCross(ToVector2_Horizontal(a), ToVector2_Horizontal(b));
}
