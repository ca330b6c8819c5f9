/*
 * Counts finished steps and reports once when enough are done; TansyTools keeps such latches by
 * name, so that separate pieces of code can share one.
 */
namespace Vellaro.Tools;

/// <summary>A latch that calls back once, after enough calls to `Resolve`.</summary>
public class CSTapes
{
    private readonly int _maxCount;
    private int _count;
    private bool _isInited;

    public Action? OnAllFinished;

    /// <summary>Never calls back.</summary>
    public CSTapes() { }
    public CSTapes(int count) => (_maxCount, _isInited) = (count, true);

    public void Resolve()
    {
        if (++_count < _maxCount || !_isInited)
            return;
        // Disarmed before the callback, so a Resolve from inside it or later cannot call back
        // again.
        _isInited = false;
        OnAllFinished?.Invoke();
    }

    public void Clear()
    {
        (_count, _isInited) = (0, false);
        OnAllFinished = null;
    }
}

public partial class TansyTools
{
    public Dictionary<string, CSTapes> _tapesDict = new(2);

    public CSTapes CreateOrGetTapes(string name, int count)
    {
        // The count matters only for a new name; an existing latch keeps its own.
        if (!_tapesDict.TryGetValue(name, out var tapes))
            _tapesDict[name] = tapes = new CSTapes(count);
        return tapes;
    }

    public CSTapes? GetTapes(string name) => _tapesDict.GetValueOrDefault(name);

    public void RemoveTapes(string name)
    {
        if (_tapesDict.Remove(name, out var tapes))
            tapes.Clear();
    }
}
