namespace Vellaro.Match3;

/// <summary>The program's only event bus: a typed slot for each event, shared by native code and scripts. Senders raise a slot
/// (`Slot?.Invoke(...)`); listeners add a handler and remove it again. Some slots belong to one owner, who assigns them
/// directly. A slot with a result returns that of its last handler. Main thread only.</summary>
public static partial class SignalBus
{
}

/// <summary>A piece is about to be created; each handler may change what it becomes.</summary>
public delegate void PreItemCreateDelegate(CellView cell, ref ItemType itemType, ref ColorType colorType, ref Direction direction,
    int x = 0, int y = 0, bool isFirst = false);

public delegate void PreItemInitedDelegate(ItemView item);

/// <summary>A drop has ended. A handler that refills the board itself sets `needDrop`, and is called again afterwards.</summary>
public delegate void DropEndDelegate(ref bool needDrop);

public delegate void CommidtyReturns(CommodityType type, List<Commodity> commodities);

public delegate void NetTipWindowParams(string titleKey, string contentKey, string btnKey, Action? onClose, string? extraContent = null);
