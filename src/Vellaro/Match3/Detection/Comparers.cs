/*
 * Defines the sort orders for combos, cells, pieces and counts, each as a list of keys that
 * KeyComparer tries in turn. A key with left before right sorts upwards, and one with the two
 * exchanged sorts downwards.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>Orders by one key after another. Use a stable sort: both devices in a battle must get the same order.</summary>
public abstract class KeyComparer<T>(params Func<T, T, int>[] keys) : Comparer<T>
{
    public override int Compare(T? left, T? right)
    {
        // The first key that tells the two apart decides. Elements must not be null, as the keys
        // read their members directly.
        foreach (var key in keys)
            if (key(left!, right!) is not 0 and var order)
                return order;
        return 0;
    }
}

public class ComboComparer() : KeyComparer<Combo>((l, r) => r.ComboType.CompareTo(l.ComboType));
public class ComboScoreComparer() : KeyComparer<Combo>((l, r) => l.Score.CompareTo(r.Score));
public class TestComboScoreComparer() : KeyComparer<TestCombo>((l, r) => r.Score.CompareTo(l.Score));
/// <summary>
/// Left to right, then from high Y to low: (1,2), (1,5), (0,3) becomes (0,3), (1,5), (1,2).
/// </summary>
public class CellXYComparer() : KeyComparer<CellView>((l, r) => l.X.CompareTo(r.X), (l, r) => r.Y.CompareTo(l.Y));
public class CellRobotDetectComparer : CellXYComparer;
public class CellXComparer() : KeyComparer<CellView>((l, r) => l.X.CompareTo(r.X), (l, r) => l.Y.CompareTo(r.Y));
public class CellYComparer() : KeyComparer<CellView>((l, r) => l.Y.CompareTo(r.Y), (l, r) => l.X.CompareTo(r.X));
/// <summary>
/// Cells of one row compare as equal, so their order depends on the input.
/// </summary>
public class CellYComparerR() : KeyComparer<CellView>((l, r) => r.Y.CompareTo(l.Y));
public class ColorCountComparer() : KeyComparer<ColorCount>((l, r) => r.Count.CompareTo(l.Count));
public class WCustomDataParamComparer() : KeyComparer<WCustomDataParam>((l, r) => r.seq.CompareTo(l.seq));

public class ItemXYComparer() : KeyComparer<ItemView>(
    (l, r) => l.Position.X.CompareTo(r.Position.X), (l, r) => r.Position.Y.CompareTo(l.Position.Y));
