namespace Vellaro.Match3;

/// <summary>The program's named constants, for native code and scripts. A nested class groups one kind.</summary>
public static partial class Defines
{
    public const string CellLayer = "Cell";
    public const bool IsEncryption = false;
}
