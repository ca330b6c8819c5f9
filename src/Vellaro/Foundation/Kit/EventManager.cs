namespace TansyGames.ZoGameSDK;

/// <summary>Named events, for parts of the code that don't know each other.</summary>
public static class EventManager
{
    public delegate void EventHandler(object? o);

    private static readonly Dictionary<string, List<EventHandler>> Events = [];

    /// <summary>The same handler may be added twice.</summary>
    public static void AddEvent(string eventName, EventHandler eventHandler)
    {
        if (!Events.TryGetValue(eventName, out var handlers))
            Events[eventName] = handlers = [];
        handlers.Add(eventHandler);
    }

    /// <summary>Handlers added during the call are called too.</summary>
    public static void SendEvent(string eventName, object? o = null)
    {
        if (Events.GetValueOrDefault(eventName) is { } handlers)
            for (var i = 0; i < handlers.Count; i++)
                handlers[i](o);
    }

    public static void DeleteEvent(string eventName) => Events.Remove(eventName);
    public static void DeleteEvent(string eventName, EventHandler eventHandler) => Events.GetValueOrDefault(eventName)?.Remove(eventHandler);
}

/// <summary>A value that reports its changes, with the old and the new value.</summary>
public class BindableProperty<T>(T oldValue)
{
    public delegate void ValueChangedHandler(T oldValue, T newValue);

    private T _value = oldValue;

    public BindableProperty() : this(default!) { }

    public ValueChangedHandler? OnValueChanged;

    public T Value
    {
        get => _value;
        set
        {
            if (EqualityComparer<T>.Default.Equals(_value, value))
                return;
            (var old, _value) = (_value, value);
            OnValueChanged?.Invoke(old, value);
        }
    }

    public override string ToString() => _value?.ToString() ?? "null";
}
