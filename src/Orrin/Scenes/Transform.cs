using System.Numerics;

namespace Orrin;

/// <summary>The position, rotation (Euler angles in degrees, z rotates the picture) and scale of an object, and its hierarchy.</summary>
public class Transform : EngineObject
{
    private readonly List<Transform> _children = [];
    private Vector3 _localPosition;
    private Vector3 _localEuler;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _toWorld = Matrix4x4.Identity;
    private bool _dirty = true;

    internal Transform(SceneObject o) => Object = o;

    public SceneObject Object { get; }

    public override string Name
    {
        get => Object.Name;
        set => Object.Name = value;
    }

    public Transform? Parent { get; private set; }
    public IReadOnlyList<Transform> Children => _children;
    public int ChildCount => _children.Count;
    public Transform GetChild(int index) => _children[index];
    public Transform Root => Parent?.Root ?? this;

    /// <summary>Incremented by every change, so that drawing can reuse what did not move.</summary>
    public int Version { get; private set; }

    public virtual Vector3 LocalPosition { get => _localPosition; set => Move(ref _localPosition, value); }
    public Vector3 LocalEuler { get => _localEuler; set => Move(ref _localEuler, value); }
    public Vector3 LocalScale { get => _localScale; set => Move(ref _localScale, value); }

    public Vector3 Position
    {
        get => ToWorld.Translation;
        set => LocalPosition = Parent == null ? value : Parent.ToLocalPoint(value);
    }

    /// <summary>In the world. Rotations about x and y are only reliable if no parent is rotated.</summary>
    public Vector3 Euler
    {
        get => Parent == null ? _localEuler : _localEuler + Parent.Euler;
        set => LocalEuler = Parent == null ? value : value - Parent.Euler;
    }

    public Vector3 Scale => Parent == null ? _localScale : _localScale * Parent.Scale;

    public Matrix4x4 ToWorld
    {
        get
        {
            if (!_dirty)
                return _toWorld;
            _toWorld = Matrix4x4.CreateScale(_localScale) * Turn(_localEuler);
            _toWorld.Translation = LocalPosition;
            if (Parent != null)
                _toWorld *= Parent.ToWorld;
            _dirty = false;
            return _toWorld;
        }
    }

    public Vector3 ToWorldPoint(Vector3 local) => Vector3.Transform(local, ToWorld);

    public Vector3 ToLocalPoint(Vector3 world) =>
        Matrix4x4.Invert(ToWorld, out var inverse) ? Vector3.Transform(world, inverse) : world - Position;

    /// <summary>Without `keepWorldPosition`, the object keeps its local values and moves with the new parent.</summary>
    public void SetParent(Transform? parent, bool keepWorldPosition = true)
    {
        if (parent == Parent && (parent != null || Object.RootOf != null))
            return;
        for (var at = parent; at != null; at = at.Parent)
            if (at == this)
                throw new ArgumentException($"{Name} cannot become a child of its own child {parent!.Name}");
        var (position, euler, scale) = keepWorldPosition ? (Position, Euler, Scale) : default;
        var scene = Object.Scene;
        Detach();
        Parent = parent;
        if (parent == null)
            (scene ?? Scenes.Active).Add(Object);
        else
            parent._children.Add(this);
        MarkMoved();
        if (keepWorldPosition)
        {
            Position = position;
            Euler = euler;
            LocalScale = parent == null ? scale : Divide(scale, parent.Scale);
        }
        Object.RefreshActive();
        foreach (var component in Object.Components.ToArray())
            Guard.Run(component.CallParentChanged);
    }

    public int SiblingIndex
    {
        get => Parent?._children.IndexOf(this) ?? 0;
        set
        {
            if (Parent == null)
                return;
            Parent._children.Remove(this);
            Parent._children.Insert(Math.Clamp(value, 0, Parent._children.Count), this);
            Parent.Version++;
        }
    }

    /// <summary>Draws it on top of its siblings.</summary>
    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>Finds a child by name or by a path such as "bg/btn_1", even if it is inactive.</summary>
    public Transform? Find(string path)
    {
        var at = this;
        var names = path.AsSpan();
        foreach (var name in names.Split('/'))
        {
            at = at.FindChild(names[name]);
            if (at == null)
                return null;
        }
        return at;
    }

    private Transform? FindChild(ReadOnlySpan<char> name)
    {
        foreach (var child in _children)
            if (name.SequenceEqual(child.Name))
                return child;
        return null;
    }

    /// <summary>Takes over another object's placement within its parent, for copies.</summary>
    internal virtual void CopyPlace(Transform from)
    {
        (_localPosition, _localEuler, _localScale) = (from._localPosition, from._localEuler, from._localScale);
        MarkMoved();
    }

    internal virtual bool HasSamePlace(Transform other) =>
        _localPosition == other._localPosition && _localEuler == other._localEuler && _localScale == other._localScale;

    internal void Detach()
    {
        Parent?._children.Remove(this);
        Parent = null;
        Object.RootOf?.Remove(Object);
    }

    private void Move(ref Vector3 part, Vector3 value)
    {
        if (part == value)
            return;
        part = value;
        MarkMoved();
    }

    protected void MarkMoved()
    {
        Version++;
        if (_dirty)
            return;
        _dirty = true;
        foreach (var child in _children)
            child.MarkMoved();
    }

    private static Matrix4x4 Turn(Vector3 euler)
    {
        const float rad = MathF.PI / 180f;
        var turn = Matrix4x4.Identity;
        if (euler.Z != 0f)
            turn = Matrix4x4.CreateRotationZ(euler.Z * rad);
        if (euler.X != 0f)
            turn *= Matrix4x4.CreateRotationX(euler.X * rad);
        if (euler.Y != 0f)
            turn *= Matrix4x4.CreateRotationY(euler.Y * rad);
        return turn;
    }

    private static Vector3 Divide(Vector3 a, Vector3 b) =>
        new(b.X == 0f ? a.X : a.X / b.X, b.Y == 0f ? a.Y : a.Y / b.Y, b.Z == 0f ? a.Z : a.Z / b.Z);
}
