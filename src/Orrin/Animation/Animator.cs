namespace Orrin;

/// Plays the named states of an object, moved on by triggers.
public partial class Animator : Component
{
}

/// Plays named clips on an object, without states or triggers. An unknown name does nothing.
public partial class ClipPlayer : Component
{
}

/// A cut-out figure with named animations on numbered tracks.
public partial class Figure : Component
{
}
