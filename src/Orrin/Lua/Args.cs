namespace Orrin.Lua;

/// <summary>The arguments of one call, pushed without boxing.</summary>
internal interface ILuaArgs
{
    int Push(nint l);
}

internal readonly struct Args : ILuaArgs
{
    public int Push(nint l) => 0;
}

/// <summary>Passes the elements of an array as separate arguments, after an optional first one.</summary>
internal readonly struct Spread(object? first, object?[]? values) : ILuaArgs
{
    public int Push(nint l)
    {
        var count = 0;
        if (first != null)
        {
            Conv<object>.Push(l, first);
            count++;
        }
        if (values == null)
            return count;
        Api.NeedStack(l, values.Length + 8);
        foreach (var value in values)
            Conv<object>.Push(l, value);
        return count + values.Length;
    }
}

internal readonly struct Args<T1>(T1 v1) : ILuaArgs
{
    public int Push(nint l)
    {
        Conv<T1>.Push(l, v1);
        return 1;
    }
}

internal readonly struct Args<T1, T2>(T1 v1, T2 v2) : ILuaArgs
{
    public int Push(nint l)
    {
        Conv<T1>.Push(l, v1);
        Conv<T2>.Push(l, v2);
        return 2;
    }
}

internal readonly struct Args<T1, T2, T3>(T1 v1, T2 v2, T3 v3) : ILuaArgs
{
    public int Push(nint l)
    {
        Conv<T1>.Push(l, v1);
        Conv<T2>.Push(l, v2);
        Conv<T3>.Push(l, v3);
        return 3;
    }
}

internal readonly struct Args<T1, T2, T3, T4>(T1 v1, T2 v2, T3 v3, T4 v4) : ILuaArgs
{
    public int Push(nint l)
    {
        Conv<T1>.Push(l, v1);
        Conv<T2>.Push(l, v2);
        Conv<T3>.Push(l, v3);
        Conv<T4>.Push(l, v4);
        return 4;
    }
}

internal readonly struct Args<T1, T2, T3, T4, T5>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5) : ILuaArgs
{
    public int Push(nint l)
    {
        Conv<T1>.Push(l, v1);
        Conv<T2>.Push(l, v2);
        Conv<T3>.Push(l, v3);
        Conv<T4>.Push(l, v4);
        Conv<T5>.Push(l, v5);
        return 5;
    }
}

internal readonly struct Args<T1, T2, T3, T4, T5, T6>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6) : ILuaArgs
{
    public int Push(nint l)
    {
        Conv<T1>.Push(l, v1);
        Conv<T2>.Push(l, v2);
        Conv<T3>.Push(l, v3);
        Conv<T4>.Push(l, v4);
        Conv<T5>.Push(l, v5);
        Conv<T6>.Push(l, v6);
        return 6;
    }
}

internal readonly struct Args<T1, T2, T3, T4, T5, T6, T7>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6, T7 v7) : ILuaArgs
{
    public int Push(nint l)
    {
        Conv<T1>.Push(l, v1);
        Conv<T2>.Push(l, v2);
        Conv<T3>.Push(l, v3);
        Conv<T4>.Push(l, v4);
        Conv<T5>.Push(l, v5);
        Conv<T6>.Push(l, v6);
        Conv<T7>.Push(l, v7);
        return 7;
    }
}

internal readonly struct Args<T1, T2, T3, T4, T5, T6, T7, T8>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6, T7 v7, T8 v8) : ILuaArgs
{
    public int Push(nint l)
    {
        Conv<T1>.Push(l, v1);
        Conv<T2>.Push(l, v2);
        Conv<T3>.Push(l, v3);
        Conv<T4>.Push(l, v4);
        Conv<T5>.Push(l, v5);
        Conv<T6>.Push(l, v6);
        Conv<T7>.Push(l, v7);
        Conv<T8>.Push(l, v8);
        return 8;
    }
}
