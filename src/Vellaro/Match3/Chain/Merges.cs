/*
 * Rewrites two pieces in place when one is moved onto the other, so that the chain reaction finds
 * a single combined special piece. `Join` first looks for an ordinary pair, whose result goes to
 * the target, and then deals with a bat, which takes on a type that depends on its partner. The
 * spent piece usually becomes a plain one, so that it doesn't go off a second time.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>What two pieces become when one is moved onto the other and they go off together.</summary>
internal static class Merges
{
    /// <summary>
    /// One row serves both directions, because `Table` enters each pair both ways round.
    /// </summary>
    private static readonly Dictionary<(ItemType, ItemType), ItemType> Pairs = Table(
        (ItemType.Bomb, ItemType.Bomb, ItemType.DoubleBomb),
        (ItemType.Bomb, ItemType.HRocket, ItemType.HRocketBomb),
        (ItemType.Bomb, ItemType.VRocket, ItemType.VRocketBomb),
        (ItemType.Bomb, ItemType.Lightning, ItemType.BombLightning),
        (ItemType.Bomb, ItemType.Cross, ItemType.BombCross),
        (ItemType.HRocket, ItemType.HRocket, ItemType.HVRocket),
        (ItemType.HRocket, ItemType.VRocket, ItemType.HVRocket),
        (ItemType.HRocket, ItemType.Lightning, ItemType.HRocketLightning),
        (ItemType.HRocket, ItemType.Cross, ItemType.HVRocketCross),
        (ItemType.VRocket, ItemType.VRocket, ItemType.HVRocket),
        (ItemType.VRocket, ItemType.Lightning, ItemType.VRocketLightning),
        (ItemType.VRocket, ItemType.Cross, ItemType.HVRocketCross),
        (ItemType.Lightning, ItemType.Lightning, ItemType.DoubleLightning),
        (ItemType.Lightning, ItemType.Cross, ItemType.LightningCross),
        (ItemType.Cross, ItemType.Cross, ItemType.DoubleCross));

    /// <summary>
    /// Partners that aren't listed here make the bat a `BatNormal`.
    /// </summary>
    private static readonly Dictionary<ItemType, ItemType> BatWith = new()
    {
        [ItemType.Bomb] = ItemType.BatBomb,
        [ItemType.HRocket] = ItemType.BatHRocket,
        [ItemType.VRocket] = ItemType.BatVRocket,
        [ItemType.Lightning] = ItemType.BatLightning,
        [ItemType.Bean] = ItemType.BatBean,
        [ItemType.Arrow] = ItemType.BatArrow,
        [ItemType.MusicalNote] = ItemType.BatMusicalNote,
    };

    /// <summary>Changes the pieces' types. Returns the partner of a bat, if there is one among them.</summary>
    public static ItemView? Join(ItemView moved, ItemView target)
    {
        if (Pairs.TryGetValue((moved.ItemType, target.ItemType), out var merged))
            target.ItemType = merged;
        var (isMovedBat, isTargetBat) = (moved.ItemType == ItemType.Bat, target.ItemType == ItemType.Bat);
        // True for two bats or for none. A bomb moved onto a horizontal rocket leaves
        // `HRocketBomb` on the target and a plain piece behind. Without a bat, a pair with a
        // mushroom leaves the moved piece's type alone.
        if (isMovedBat == isTargetBat)
        {
            if (isMovedBat || moved.ItemType != ItemType.Mushroom && target.ItemType != ItemType.Mushroom)
                moved.ItemType = ItemType.NormalColor;
            return null;
        }
        var (bat, partner) = isMovedBat ? (moved, target) : (target, moved);
        bat.ItemType = BatWith.GetValueOrDefault(partner.ItemType, ItemType.BatNormal);
        // The bat takes over what its new type needs from the partner. This has to come before the
        // partner is turned into a plain piece.
        if (bat.ItemType is ItemType.BatNormal or ItemType.BatBean or ItemType.BatMusicalNote)
            bat.ColorType = partner.ColorType;
        else if (bat.ItemType == ItemType.BatArrow)
            bat.Direction = partner.Direction;
        // A butterfly keeps its type, since it is picked out by type when it flies off.
        if (partner.ItemType != ItemType.Butterfly)
            partner.ItemType = ItemType.NormalColor;
        // This is the target even when the target is the bat itself, so the bat's area starts from
        // the cell that was moved onto.
        bat.TriggerItem = target;
        return partner;
    }

    /// <summary>Avoids LINQ, which the runtime would have to compile during the first swap.</summary>
    private static Dictionary<(ItemType, ItemType), ItemType> Table(params (ItemType A, ItemType B, ItemType Result)[] rows)
    {
        var table = new Dictionary<(ItemType, ItemType), ItemType>();
        // The indexer overwrites, so a pair of equal types, which writes the same key twice, does
        // no harm where `Add` would throw.
        foreach (var (a, b, result) in rows)
            table[(a, b)] = table[(b, a)] = result;
        return table;
    }
}
