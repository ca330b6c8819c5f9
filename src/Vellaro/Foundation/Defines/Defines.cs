namespace Vellaro.Match3;

/// The program's named constants, for native code and scripts. A nested class groups one kind.
public static partial class Defines
{
    public const string CellLayer = "Cell";
    public const bool IsEncryption = false;
}
