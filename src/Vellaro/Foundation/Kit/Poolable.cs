namespace Vellaro.Tools;

public interface IPoolable
{
    void ResetObject();
}

/// <summary>Keeps freed objects for later; the last one freed is handed out first.</summary>
public abstract class ObjectPool<T>(int initialSize = 16, int maxSize = int.MaxValue) where T : class, IPoolable
{
    private readonly Stack<T> pool = new(initialSize);

    public int MaxSize { get; set; } = maxSize;

    /// <summary>The highest number of free objects since the pool was last cleared.</summary>
    public int MaxPeak { get; set; }
    public int TotalFree => pool.Count;

    public T Obtain() => pool.TryPop(out var free) ? free : NewObject();

    /// <summary>False when nothing was kept.</summary>
    public bool Free(T? obj)
    {
        if (obj == null)
            return false;
        Reset(obj);
        if (TotalFree >= MaxSize)
            return false;
        pool.Push(obj);
        MaxPeak = Math.Max(MaxPeak, TotalFree);
        return true;
    }

    public void Clear(bool clearPeak = false)
    {
        pool.Clear();
        if (clearPeak)
            MaxPeak = 0;
    }

    public override string ToString() => $"{GetType().Name} [F: {TotalFree} / MP: {MaxPeak}]";

    protected abstract T NewObject();
    protected virtual void Reset(T obj) => obj.ResetObject();
}
