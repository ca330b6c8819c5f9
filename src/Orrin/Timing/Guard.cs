namespace Orrin;

/// A failure in one callback ends that callback only: it is logged, the others are called and the step goes on.
public static class Guard
{
    public static void Run(Action? action)
    {
        if (action == null)
            return;
        foreach (var one in Delegate.EnumerateInvocationList(action))
            try
            {
                one();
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
        foreach (var one in Delegate.EnumerateInvocationList(action))
            try
            {
                one(value);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
    }
}
