/*
 * Each method packs its arguments into a struct, Args or Spread, and passes it with the name to
 * the private Invoke of this class. Invoke looks the name up through the metatable, lets the
 * struct push its values and makes the call. The second type argument decides about the result:
 * Nothing asks Lua for none, any other type for one, which is then converted. The overloads differ
 * only in the number of values and in whether the table goes in front.
 */
namespace Orrin.Lua;

// Calls a table's functions by name. A missing function, or a machine that has ended, is not an error: nothing is called and
// the result is the default. `CallAction` and `CallFunc` pass the table first, the static forms do not.
public partial class LuaTable
{
    /// <summary>
    /// With Nothing as the result type, Lua is asked for zero results, so whatever the function
    /// returns is dropped.
    /// </summary>
    public void CallAction(string name) => Invoke<Args<LuaTable>, Nothing>(name, new(this));
    /// <summary>
    /// Lua is asked for one result, so the first of several is kept. A default result doesn't show
    /// whether the function ran, since a missing one gives the same.
    /// </summary>
    public R? CallFunc<R>(string name) => Invoke<Args<LuaTable>, R>(name, new(this));
    public void CallStaticAction(string name) => Invoke<Args, Nothing>(name, default);
    public R? CallStaticFunc<R>(string name) => Invoke<Args, R>(name, default);

    /// <summary>
    /// On a table t, CallAction("Add", 5) runs t.Add(t, 5), as t:Add(5) does in a script.
    /// </summary>
    public void CallAction<T1>(string name, T1 v1) =>
        Invoke<Args<LuaTable, T1>, Nothing>(name, new(this, v1));
    /// <summary>
    /// R can't be inferred, so callers must write out all type arguments, with the result last:
    /// CallFunc&lt;int, string&gt;("Name", 3) passes 3 and reads a string.
    /// </summary>
    public R? CallFunc<T1, R>(string name, T1 v1) =>
        Invoke<Args<LuaTable, T1>, R>(name, new(this, v1));
    /// <summary>
    /// CallStaticAction("Add", 5) runs t.Add(5). A function declared with a colon would take the 5
    /// as its self.
    /// </summary>
    public void CallStaticAction<T1>(string name, T1 v1) => Invoke<Args<T1>, Nothing>(name, new(v1));
    public R? CallStaticFunc<T1, R>(string name, T1 v1) => Invoke<Args<T1>, R>(name, new(v1));

    public void CallAction<T1, T2>(string name, T1 v1, T2 v2) =>
        Invoke<Args<LuaTable, T1, T2>, Nothing>(name, new(this, v1, v2));
    public R? CallFunc<T1, T2, R>(string name, T1 v1, T2 v2) =>
        Invoke<Args<LuaTable, T1, T2>, R>(name, new(this, v1, v2));
    public void CallStaticAction<T1, T2>(string name, T1 v1, T2 v2) => Invoke<Args<T1, T2>, Nothing>(name, new(v1, v2));
    public R? CallStaticFunc<T1, T2, R>(string name, T1 v1, T2 v2) => Invoke<Args<T1, T2>, R>(name, new(v1, v2));

    public void CallAction<T1, T2, T3>(string name, T1 v1, T2 v2, T3 v3) =>
        Invoke<Args<LuaTable, T1, T2, T3>, Nothing>(name, new(this, v1, v2, v3));
    public R? CallFunc<T1, T2, T3, R>(string name, T1 v1, T2 v2, T3 v3) =>
        Invoke<Args<LuaTable, T1, T2, T3>, R>(name, new(this, v1, v2, v3));
    public void CallStaticAction<T1, T2, T3>(string name, T1 v1, T2 v2, T3 v3) => Invoke<Args<T1, T2, T3>, Nothing>(name, new(v1, v2, v3));
    public R? CallStaticFunc<T1, T2, T3, R>(string name, T1 v1, T2 v2, T3 v3) => Invoke<Args<T1, T2, T3>, R>(name, new(v1, v2, v3));

    public void CallAction<T1, T2, T3, T4>(string name, T1 v1, T2 v2, T3 v3, T4 v4) =>
        Invoke<Args<LuaTable, T1, T2, T3, T4>, Nothing>(name, new(this, v1, v2, v3, v4));
    public R? CallFunc<T1, T2, T3, T4, R>(string name, T1 v1, T2 v2, T3 v3, T4 v4) =>
        Invoke<Args<LuaTable, T1, T2, T3, T4>, R>(name, new(this, v1, v2, v3, v4));
    public void CallStaticAction<T1, T2, T3, T4>(string name, T1 v1, T2 v2, T3 v3, T4 v4) => Invoke<Args<T1, T2, T3, T4>, Nothing>(name, new(v1, v2, v3, v4));
    public R? CallStaticFunc<T1, T2, T3, T4, R>(string name, T1 v1, T2 v2, T3 v3, T4 v4) => Invoke<Args<T1, T2, T3, T4>, R>(name, new(v1, v2, v3, v4));

    public void CallAction<T1, T2, T3, T4, T5>(string name, T1 v1, T2 v2, T3 v3, T4 v4, T5 v5) =>
        Invoke<Args<LuaTable, T1, T2, T3, T4, T5>, Nothing>(name, new(this, v1, v2, v3, v4, v5));
    public R? CallFunc<T1, T2, T3, T4, T5, R>(string name, T1 v1, T2 v2, T3 v3, T4 v4, T5 v5) =>
        Invoke<Args<LuaTable, T1, T2, T3, T4, T5>, R>(name, new(this, v1, v2, v3, v4, v5));
    public void CallStaticAction<T1, T2, T3, T4, T5>(string name, T1 v1, T2 v2, T3 v3, T4 v4, T5 v5) => Invoke<Args<T1, T2, T3, T4, T5>, Nothing>(name, new(v1, v2, v3, v4, v5));
    public R? CallStaticFunc<T1, T2, T3, T4, T5, R>(string name, T1 v1, T2 v2, T3 v3, T4 v4, T5 v5) => Invoke<Args<T1, T2, T3, T4, T5>, R>(name, new(v1, v2, v3, v4, v5));

    public void CallAction<T1, T2, T3, T4, T5, T6>(string name, T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6) =>
        Invoke<Args<LuaTable, T1, T2, T3, T4, T5, T6>, Nothing>(name, new(this, v1, v2, v3, v4, v5, v6));
    /// <summary>
    /// The table takes a place of its own, so six values need an Args with seven type parameters.
    /// Longer lists go through the forms that take an array.
    /// </summary>
    public R? CallFunc<T1, T2, T3, T4, T5, T6, R>(string name, T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6) =>
        Invoke<Args<LuaTable, T1, T2, T3, T4, T5, T6>, R>(name, new(this, v1, v2, v3, v4, v5, v6));
    public void CallStaticAction<T1, T2, T3, T4, T5, T6>(string name, T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6) => Invoke<Args<T1, T2, T3, T4, T5, T6>, Nothing>(name, new(v1, v2, v3, v4, v5, v6));
    public R? CallStaticFunc<T1, T2, T3, T4, T5, T6, R>(string name, T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6) => Invoke<Args<T1, T2, T3, T4, T5, T6>, R>(name, new(v1, v2, v3, v4, v5, v6));

    /// <summary>Passes each element as a separate argument.</summary>
    public void CallActionWithObjects(string name, object?[]? values) => Invoke<Spread, Nothing>(name, new(this, values));
    /// <summary>
    /// For the values 1 and "a", the function gets the table, 1 and "a".
    /// </summary>
    public R? CallFuncWithObjects<R>(string name, object?[]? values) => Invoke<Spread, R>(name, new(this, values));
    /// <summary>
    /// Null in place of the table leaves it out, so the first element becomes the first argument.
    /// </summary>
    public void CallStaticActionWithObjects(string name, object?[]? values) => Invoke<Spread, Nothing>(name, new(null, values));
    public R? CallStaticFuncWithObjects<R>(string name, object?[]? values) => Invoke<Spread, R>(name, new(null, values));
}
