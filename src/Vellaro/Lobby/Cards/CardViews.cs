namespace Vellaro.Match3.Views;

// Small character views: they hold the objects that their scripts work with.

public enum StarType { None, StarView, Crown, UR }
