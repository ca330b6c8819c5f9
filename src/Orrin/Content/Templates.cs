using System.Numerics;

namespace Orrin;

/// <summary>Copies scene objects, both templates and live ones. For an active copy, created and enabled run before the call returns;
/// references within the tree point into the copy.</summary>
public static class Templates
{
    private static readonly Stack<Copying> Spare = new();

    /// <summary>The copy keeps its local position, rotation and scale under the new parent.</summary>
    public static SceneObject Instantiate(SceneObject original, Transform? parent = null)
    {
        var copy = Copy(original, parent, null);
        copy.SetActive(original.ActiveSelf);
        return copy;
    }

    /// <summary>At a position in the world.</summary>
    public static SceneObject Instantiate(SceneObject original, Vector3 position, Vector3 euler = default, Transform? parent = null)
    {
        var copy = Copy(original, parent, null);
        copy.Transform.Position = position;
        copy.Transform.Euler = euler;
        copy.SetActive(original.ActiveSelf);
        return copy;
    }

    /// <summary>Copies the component's whole object and returns the copy of the component.</summary>
    public static T Instantiate<T>(T original, Transform? parent = null) where T : Component
    {
        var at = original.Object.Components.IndexOf(original);
        return (T)Instantiate(original.Object, parent).Components[at];
    }

    /// <summary>The copy is still inactive.</summary>
    internal static SceneObject Copy(SceneObject original, Transform? parent, Scene? scene)
    {
        if (!original.Exists)
            throw new ArgumentException($"{original.Name} was destroyed and cannot be copied");
        if (!Spare.TryPop(out var copying))
            copying = new Copying();
        try
        {
            var copy = copying.Run(original, parent, scene);
            TemplateRefresh.Track(original, copy);
            return copy;
        }
        finally
        {
            copying.Clear();
            Spare.Push(copying);
        }
    }

    private static int IndexOf(this IReadOnlyList<Component> components, Component component)
    {
        for (var i = 0; i < components.Count; i++)
            if (components[i] == component)
                return i;
        return -1;
    }

    private sealed class Copying
    {
        private readonly CopyMap _map = new();
        private readonly List<(Component From, Component To)> _components = [];

        public SceneObject Run(SceneObject original, Transform? parent, Scene? scene)
        {
            var copy = Build(original, original.Name + "(Clone)", parent, scene);
            copy.IsCopy = true;
            foreach (var (from, to) in _components)
                FieldCopier.For(from.GetType()).Copy(from, to, _map);
            return copy;
        }

        public void Clear()
        {
            _map.Clear();
            _components.Clear();
        }

        private SceneObject Build(SceneObject from, string name, Transform? parent, Scene? scene)
        {
            var to = new SceneObject(name, parent, from.Rect != null, false, scene) { Layer = from.Layer };
            to.Transform.CopyPlace(from.Transform);
            _map.Add(from, to);
            _map.Add(from.Transform, to.Transform);
            foreach (var component in from.Components)
            {
                var copy = (Component)Activator.CreateInstance(component.GetType())!;
                copy.Enabled = component.Enabled;
                to.AddComponent(copy);
                _map.Add(component, copy);
                _components.Add((component, copy));
            }
            var children = from.Transform.Children;
            for (var i = 0; i < children.Count; i++)
                Build(children[i].Object, children[i].Name, to.Transform, null).SetActive(children[i].Object.ActiveSelf);
            return to;
        }
    }
}
