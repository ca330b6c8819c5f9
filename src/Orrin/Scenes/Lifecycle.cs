using System.Reflection;

namespace Orrin;

/// <summary>Runs the callbacks of all components in their fixed order.</summary>
internal static class Lifecycle
{
    private static readonly List<Component> Starting = [];
    private static readonly List<Component> Starts = [];
    private static readonly CallbackList Updates = new("OnUpdate", c => c.CallUpdate());
    private static readonly CallbackList LateUpdates = new("OnLateUpdate", c => c.CallLateUpdate());
    private static readonly List<EngineObject> Doomed = [];

    public static void Activate(Component c)
    {
        if (!c.LifeState.HasFlag(LifeState.Created))
        {
            c.LifeState |= LifeState.Created;
            Call(c, static c => c.CallCreated());
        }
        if (!c.Exists || !c.Enabled || !c.Object.ActiveInHierarchy || c.LifeState.HasFlag(LifeState.Enabled))
            return;
        c.LifeState |= LifeState.Enabled;
        c.Enter();
        Call(c, static c => c.CallEnabled());
        if ((c.LifeState & (LifeState.Started | LifeState.WaitsForStart)) == 0)
        {
            c.LifeState |= LifeState.WaitsForStart;
            Starts.Add(c);
        }
        if (!c.LifeState.HasFlag(LifeState.Listed))
        {
            c.LifeState |= LifeState.Listed;
            Updates.Add(c);
            LateUpdates.Add(c);
        }
    }

    public static void Deactivate(Component c)
    {
        if (!c.LifeState.HasFlag(LifeState.Enabled))
            return;
        c.LifeState &= ~LifeState.Enabled;
        c.Leave();
        Call(c, static c => c.CallDisabled());
    }

    public static void RunStarts()
    {
        while (Starts.Count > 0)
        {
            Starting.AddRange(Starts);
            Starts.Clear();
            foreach (var c in Starting)
            {
                c.LifeState &= ~LifeState.WaitsForStart;
                if (!c.LifeState.HasFlag(LifeState.Enabled))
                    continue;
                c.LifeState |= LifeState.Started;
                Call(c, static c => c.CallStarted());
            }
            Starting.Clear();
        }
    }

    public static void RunUpdates() => Updates.Run();
    public static void RunLateUpdates() => LateUpdates.Run();

    public static void DestroyAtStepEnd(EngineObject o) => Doomed.Add(o);

    public static void RunDestroys()
    {
        for (var i = 0; i < Doomed.Count; i++)
            if (Doomed[i].Exists)
                Destroy(Doomed[i]);
        Doomed.Clear();
    }

    public static void Destroy(EngineObject o)
    {
        switch (o)
        {
            case Component c:
                Destroy(c);
                c.Object.Remove(c);
                break;
            case SceneObject s:
                s.SetActive(false);
                DestroyTree(s);
                s.Transform.Detach();
                break;
            case Transform t:
                Destroy(t.Object);
                break;
            default:
                o.Exists = false;
                break;
        }
    }

    private static void DestroyTree(SceneObject s)
    {
        foreach (var c in s.Components.ToArray())
            Destroy(c);
        foreach (var child in s.Transform.Children.ToArray())
            DestroyTree(child.Object);
        Routines.StopAll(s);
        Tween.KillBound(s);
        s.Transform.Exists = false;
        s.Exists = false;
    }

    private static void Destroy(Component c)
    {
        if (!c.Exists)
            return;
        Deactivate(c);
        if (c.LifeState.HasFlag(LifeState.Created))
            Call(c, static c => c.CallDestroyed());
        c.Exists = false;
        Routines.StopAll(c);
        Tween.KillBound(c);
    }

    private static void Call(Component c, Action<Component> callback)
    {
        try
        {
            callback(c);
        }
        catch (Exception e)
        {
            Guard.Report(e);
        }
    }

    /// <summary>The components that implement one callback, in the order in which they were first enabled.</summary>
    private sealed class CallbackList(string method, Action<Component> callback)
    {
        private readonly Dictionary<Type, bool> _hasBody = [];
        private readonly List<Component> _all = [];

        public void Add(Component c)
        {
            if (!_hasBody.TryGetValue(c.GetType(), out var has))
                _hasBody[c.GetType()] = has = c.GetType().GetMethod(method, BindingFlags.Instance | BindingFlags.Public
                    | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType != typeof(Component);
            if (has)
                _all.Add(c);
        }

        public void Run()
        {
            var count = _all.Count;
            var dead = 0;
            for (var i = 0; i < count; i++)
            {
                var c = _all[i];
                if (!c.Exists)
                    dead++;
                else if ((c.LifeState & (LifeState.Enabled | LifeState.Started)) == (LifeState.Enabled | LifeState.Started))
                    Call(c, callback);
            }
            if (dead > 0)
                _all.RemoveAll(static c => !c.Exists);
        }
    }
}
