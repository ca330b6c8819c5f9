namespace Orrin;

/// A failure in one callback only ends that callback: it is logged, the others are still called and the step continues.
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
