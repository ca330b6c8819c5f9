namespace Vellaro.Match3;

// Named by the signals; each goes from here when its own file builds.

public class CellView : Component;
public class ItemView : Component;
public class UIStickersBookItem : MonoBase;
