using System.Collections;

namespace ZEPHEngine.Samples;

/// <summary>One method of each kind that scripts can replace.</summary>
public class Plain
{
    protected int _base = 1;
    public Plain() => Made = "plain";
    public string Made { get; set; }
    public virtual int Grow(int by) => _base += by;
    public static string Join(string a, string b) => a + b;
    public int Many(int a, int b, int c, int d, int e, int f, int g, int h, int i) => a + b + c + d + e + f + g + h + i;
    public int Depth(int n) => n == 0 ? 0 : 1 + Depth(n - 1);
    public void Empty() { }
}

public class Derived : Plain
{
    private readonly List<int> _seen = [5];
    private int _secret = 3;

    public Derived(int secret) => _secret = secret;
    public override int Grow(int by) => base.Grow(by * 10);

    public bool Split(string text, ref int at, out char found)
    {
        found = text[at];
        return ++at < text.Length;
    }

    private int Secret(string a) => _secret;
    public int Secret(int a) => _secret + a + _seen.Count;
    public T Same<T>(T value) => value;
    public string Kind<T>(T value) where T : class => typeof(T).Name;
    public int Length(ReadOnlySpan<char> text) => text.Length;

    public IEnumerator Steps()
    {
        yield return 1;
        yield return _secret;
    }

    public IEnumerable<int> Doubled() => _seen.Select(n => n * 2);
    public async Task<int> Later() => await Task.FromResult(_secret);
    public async Task Wait() => await Task.Yield();
    public virtual int Peek(in int at) => at + _secret;
    public ref int Place() => ref _seenCount;
    private int _seenCount = 4;
    public int Settled { get; init; } = 6;
    public int CallSecret() => Secret("");
    public event Action? Called;
    public void Raise() => Called?.Invoke();
}

public class Box<T>(T value)
{
    public T Value { get; } = value;
    public T Or(T other) => Value ?? other;
}

[Orrin.Lua.NoHotfix]
public class Closed
{
    public int One() => 1;
}
