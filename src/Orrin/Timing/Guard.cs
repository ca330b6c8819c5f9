namespace Orrin;

/// A failure in one callback ends that callback only: it is logged and the step goes on.
public static class Guard
{
    public static void Run(Action? action)
    {
        if (action == null)
            return;
        try
        {
            action();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    public static void Run<T>(Action<T>? action, T value)
    {
        if (action == null)
            return;
        try
        {
            action(value);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
