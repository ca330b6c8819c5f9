using System.Collections;

namespace Orrin.Lua;

/// <summary>A Lua array as a list: a live view whose position i is the Lua index i + 1.</summary>
public class LuaList<T>(int reference, LuaEnv env) : LuaTable(reference, env), IList<T>
{
    public T this[int index]
    {
        get => Get<int, T>(index + 1);
        set => Set(index + 1, value);
    }

    public int Count => Length;
    public bool IsReadOnly => false;

    public void Add(T item) => Set(Count + 1, item);
    public void Insert(int index, T item) => LuaTableUtility.Of(Env).Insert(this, index + 1, item);
    public void RemoveAt(int index) => LuaTableUtility.Of(Env).RemoveAt(this, index + 1);
    public void Clear() => LuaTableUtility.Of(Env).Clear(this);
    public bool Contains(T item) => LuaTableUtility.Of(Env).Contains(this, item);
    public bool Remove(T item) => LuaTableUtility.Of(Env).Remove(this, item);

    /// <summary>The zero-based position, or -1.</summary>
    public int IndexOf(T item) => LuaTableUtility.Of(Env).IndexOf(this, item);

    public void CopyTo(T[] array, int arrayIndex)
    {
        foreach (var item in this)
            array[arrayIndex++] = item;
    }

    public IEnumerator<T> GetEnumerator()
    {
        for (var i = 0; i < Count; i++)
            yield return this[i];
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
