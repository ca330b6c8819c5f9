namespace Vellaro.Match3;

/// The program's one event bus: a typed slot for each event, used by native code and scripts alike. Whoever has something to
/// announce raises a slot (`Slot?.Invoke(...)`), whoever cares adds a handler and takes it away again. Some slots belong to one
/// owner, who assigns them outright; a slot with a result yields its last handler's. Main thread only.
public static partial class SignalBus
{
}

/// A piece is about to be made: each handler may change what it becomes.
public delegate void PreItemCreateDelegate(CellView cell, ref ItemType itemType, ref ColorType colorType, ref Direction direction,
    int x = 0, int y = 0, bool isFirst = false);

public delegate void PreItemInitedDelegate(ItemView item);

/// A drop has ended; a handler that sets the value refills the board itself and wants to be asked again.
public delegate void DropEndDelegate(ref bool needDrop);

public delegate void CommidtyReturns(CommodityType type, List<Commodity> commodities);

public delegate void NetTipWindowParams(string titleKey, string contentKey, string btnKey, Action? onClose, string? extraContent = null);
