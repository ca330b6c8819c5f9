using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Orrin.Lua;

internal enum LuaKind
{
    None = -1,
    Nil = 0,
    Boolean = 1,
    Pointer = 2,
    Number = 3,
    String = 4,
    Table = 5,
    Function = 6,
    Userdata = 7,
    Thread = 8,
}

/// <summary>The functions of the Lua library that this binding uses. Those marked quick neither allocate nor call back, so the
/// runtime can skip its own bookkeeping around them.</summary>
internal static unsafe class Api
{
    private const string Library = "lua54";

    public const int Registry = -1001000;
    public const int MultipleResults = -1;
    public const int HookCount = 1 << 3;
    public const int GlobalsSlot = 2;

    public static int Upvalue(int n) => Registry - n;

    // quick
    [DllImport(Library), SuppressGCTransition] private static extern int lua_gettop(nint l);
    [DllImport(Library), SuppressGCTransition] private static extern int lua_type(nint l, int i);
    [DllImport(Library), SuppressGCTransition] private static extern int lua_isinteger(nint l, int i);
    [DllImport(Library), SuppressGCTransition] private static extern double lua_tonumberx(nint l, int i, int* ok);
    [DllImport(Library), SuppressGCTransition] private static extern long lua_tointegerx(nint l, int i, int* ok);
    [DllImport(Library), SuppressGCTransition] private static extern int lua_toboolean(nint l, int i);
    [DllImport(Library), SuppressGCTransition] private static extern nint lua_touserdata(nint l, int i);
    [DllImport(Library), SuppressGCTransition] private static extern nint lua_topointer(nint l, int i);
    [DllImport(Library), SuppressGCTransition] private static extern nint lua_tothread(nint l, int i);
    [DllImport(Library), SuppressGCTransition] private static extern ulong lua_rawlen(nint l, int i);
    [DllImport(Library), SuppressGCTransition] private static extern void lua_pushnil(nint l);
    [DllImport(Library), SuppressGCTransition] private static extern void lua_pushinteger(nint l, long n);
    [DllImport(Library), SuppressGCTransition] private static extern void lua_pushnumber(nint l, double n);
    [DllImport(Library), SuppressGCTransition] private static extern void lua_pushboolean(nint l, int b);
    [DllImport(Library), SuppressGCTransition] private static extern void lua_pushlightuserdata(nint l, nint p);
    [DllImport(Library), SuppressGCTransition] private static extern void lua_pushvalue(nint l, int i);
    [DllImport(Library), SuppressGCTransition] private static extern void lua_rotate(nint l, int i, int n);
    [DllImport(Library), SuppressGCTransition] private static extern int lua_rawgeti(nint l, int i, long n);
    [DllImport(Library), SuppressGCTransition] private static extern int lua_rawget(nint l, int i);
    [DllImport(Library), SuppressGCTransition] private static extern int lua_rawequal(nint l, int a, int b);
    [DllImport(Library), SuppressGCTransition] private static extern int lua_getmetatable(nint l, int i);
    [DllImport(Library), SuppressGCTransition] private static extern int lua_checkstack(nint l, int n);
    [DllImport(Library, EntryPoint = "lua_tolstring"), SuppressGCTransition] private static extern byte* string_of(nint l, int i, nuint* n);
    [DllImport(Library), SuppressGCTransition] private static extern void lua_sethook(nint l, nint hook, int mask, int count);
    [DllImport(Library), SuppressGCTransition] private static extern void lua_settop(nint l, int i);

    // may allocate, collect or run scripts
    [DllImport(Library)] private static extern void lua_pushlstring(nint l, byte* s, nuint n);
    [DllImport(Library)] private static extern void lua_pushcclosure(nint l, nint f, int n);
    [DllImport(Library)] private static extern nint lua_newuserdatauv(nint l, nuint size, int values);
    [DllImport(Library)] private static extern void lua_createtable(nint l, int array, int hash);
    [DllImport(Library)] private static extern void lua_rawset(nint l, int i);
    [DllImport(Library)] private static extern void lua_rawseti(nint l, int i, long n);
    [DllImport(Library)] private static extern int lua_setmetatable(nint l, int i);
    [DllImport(Library), SuppressGCTransition] private static extern byte* lua_setupvalue(nint l, int i, int n);
    [DllImport(Library)] private static extern int lua_next(nint l, int i);
    [DllImport(Library)] private static extern int lua_pcallk(nint l, int args, int results, int handler, nint context, nint k);
    [DllImport(Library)] private static extern int lua_resume(nint l, nint from, int args, int* results);
    [DllImport(Library)] private static extern int lua_gc(nint l, int what, int a, int b, int c);
    [DllImport(Library)] private static extern void lua_xmove(nint from, nint to, int n);
    [DllImport(Library)] private static extern nint lua_newthread(nint l);
    [DllImport(Library)] private static extern nint lua_atpanic(nint l, nint f);
    [DllImport(Library)] private static extern void lua_close(nint l);
    [DllImport(Library)] private static extern nint luaL_newstate();
    [DllImport(Library)] private static extern void luaL_openlibs(nint l);
    [DllImport(Library)] private static extern int luaL_loadbufferx(nint l, byte* s, nuint n, byte* name, byte* mode);
    [DllImport(Library)] private static extern int luaL_ref(nint l, int t);
    [DllImport(Library)] private static extern void luaL_unref(nint l, int t, int r);
    [DllImport(Library)] private static extern void luaL_traceback(nint l, nint of, byte* message, int level);

    public static int Top(nint l) => lua_gettop(l);
    public static void SetTop(nint l, int i) => lua_settop(l, i);
    public static void Pop(nint l, int n = 1) => lua_settop(l, -n - 1);
    public static LuaKind Kind(nint l, int i) => (LuaKind)lua_type(l, i);
    public static bool IsInteger(nint l, int i) => lua_isinteger(l, i) != 0;
    public static bool IsNone(nint l, int i) => lua_type(l, i) <= 0;
    public static double ToNumber(nint l, int i) => lua_tonumberx(l, i, null);
    /// <summary>False unless the value is a number or a string that contains one.</summary>
    public static bool TryNumber(nint l, int i, out double value)
    {
        int ok;
        value = lua_tonumberx(l, i, &ok);
        return ok != 0;
    }

    public static bool TryInteger(nint l, int i, out long value)
    {
        int ok;
        value = lua_tointegerx(l, i, &ok);
        return ok != 0;
    }

    public static bool ToBoolean(nint l, int i) => lua_toboolean(l, i) != 0;
    public static nint ToPointer(nint l, int i) => lua_topointer(l, i);
    public static nint ToUserdata(nint l, int i) => lua_touserdata(l, i);
    public static nint ToThread(nint l, int i) => lua_tothread(l, i);
    public static long RawLength(nint l, int i) => (long)lua_rawlen(l, i);
    public static bool RawEqual(nint l, int a, int b) => lua_rawequal(l, a, b) != 0;

    /// <summary>Drops the fraction of numbers that are not integers.</summary>
    public static long ToInteger(nint l, int i)
    {
        int ok;
        var n = lua_tointegerx(l, i, &ok);
        return ok != 0 ? n : (long)lua_tonumberx(l, i, null);
    }

    public static long ToIndex(nint l, int i) => lua_tointegerx(l, i, null);

    public static void PushNil(nint l) => lua_pushnil(l);
    public static void Push(nint l, long n) => lua_pushinteger(l, n);
    public static void Push(nint l, double n) => lua_pushnumber(l, n);
    public static void Push(nint l, bool b) => lua_pushboolean(l, b ? 1 : 0);
    public static void PushPointer(nint l, nint p) => lua_pushlightuserdata(l, p);
    public static void PushCopy(nint l, int i) => lua_pushvalue(l, i);
    public static void PushFunction(nint l, delegate* unmanaged[Cdecl]<nint, int> f, int upvalues) =>
        lua_pushcclosure(l, (nint)f, upvalues);

    public static void Push(nint l, ReadOnlySpan<byte> s)
    {
        fixed (byte* p = s)
            lua_pushlstring(l, p, (nuint)s.Length);
    }

    [SkipLocalsInit]
    public static void Push(nint l, string? s)
    {
        if (s == null)
        {
            lua_pushnil(l);
            return;
        }
        if (s.Length <= 128)
        {
            Span<byte> small = stackalloc byte[384];
            Push(l, small[..Encoding.UTF8.GetBytes(s, small)]);
            return;
        }
        Push(l, Encoding.UTF8.GetBytes(s));
    }

    /// <summary>The bytes are valid while the value stays on the stack. Only for strings.</summary>
    public static ReadOnlySpan<byte> ToBytes(nint l, int i)
    {
        nuint n;
        var p = string_of(l, i, &n);
        return new ReadOnlySpan<byte>(p, (int)n);
    }

    public static string ToText(nint l, int i) => ShortTexts.Of(ToBytes(l, i));

    /// <summary>Moves the top value down to the index.</summary>
    public static void Insert(nint l, int i) => lua_rotate(l, i, 1);

    public static void Remove(nint l, int i)
    {
        lua_rotate(l, i, -1);
        lua_settop(l, -2);
    }

    public static LuaKind RawGet(nint l, int table, long n) => (LuaKind)lua_rawgeti(l, table, n);
    public static LuaKind RawGet(nint l, int table) => (LuaKind)lua_rawget(l, table);
    public static void RawSet(nint l, int table, long n) => lua_rawseti(l, table, n);
    public static void RawSet(nint l, int table) => lua_rawset(l, table);

    public static void RawSet(nint l, int table, string key)
    {
        Push(l, key);
        lua_rotate(l, -2, 1);
        lua_rawset(l, table < 0 && table > Registry ? table - 1 : table);
    }

    public static bool PushMetatable(nint l, int i) => lua_getmetatable(l, i) != 0;
    public static void SetMetatable(nint l, int i) => lua_setmetatable(l, i);
    /// <summary>Pops the top value into an upvalue; the first upvalue of a loaded chunk holds its globals.</summary>
    public static void SetUpvalue(nint l, int function, int n) => lua_setupvalue(l, function, n);
    public static bool Next(nint l, int table) => lua_next(l, table) != 0;
    public static void NewTable(nint l, int array = 0, int hash = 0) => lua_createtable(l, array, hash);
    public static nint NewUserdata(nint l, int size) => lua_newuserdatauv(l, (nuint)size, 0);
    public static nint NewThread(nint l) => lua_newthread(l);
    public static void Move(nint from, nint to, int n) => lua_xmove(from, to, n);

    public static bool HasStack(nint l, int n) => lua_checkstack(l, n) != 0;
    public static LuaException StackIsFull() => new("the script's stack is full");

    public static void NeedStack(nint l, int n)
    {
        if (!HasStack(l, n))
            throw StackIsFull();
    }

    public static int Call(nint l, int args, int results, int handler) => lua_pcallk(l, args, results, handler, 0, 0);

    public static int Resume(nint l, nint from, int args, out int results)
    {
        int n;
        var status = lua_resume(l, from, args, &n);
        results = n;
        return status;
    }

    public static int Reference(nint l) => luaL_ref(l, Registry);
    public static void Release(nint l, int reference) => luaL_unref(l, Registry, reference);

    public static int Load(nint l, ReadOnlySpan<byte> code, string name)
    {
        var chunk = Encoding.UTF8.GetBytes(name + "\0");
        fixed (byte* c = code, n = chunk, text = "t\0"u8)
            return luaL_loadbufferx(l, c, (nuint)code.Length, n, text);
    }

    public static void PushTraceback(nint l, int level) => luaL_traceback(l, l, null, level);
    public static void PushTraceback(nint l, nint of) => luaL_traceback(l, of, null, 0);

    public static void Collect(nint l) => lua_gc(l, 2, 0, 0, 0);
    public static double MemoryKb(nint l) => lua_gc(l, 3, 0, 0, 0) + lua_gc(l, 4, 0, 0, 0) / 1024.0;

    public static nint NewState()
    {
        var l = luaL_newstate();
        luaL_openlibs(l);
        return l;
    }

    public static void Close(nint l) => lua_close(l);
    public static void SetPanic(nint l, delegate* unmanaged[Cdecl]<nint, int> f) => lua_atpanic(l, (nint)f);

    /// <summary>From now on, raises an error before every instruction of the running script, so that no `pcall` can escape it.</summary>
    public static void Interrupt(nint l) =>
        lua_sethook(l, NativeLibrary.GetExport(Handle, "luaL_error"), HookCount, 1);

    public static void StopInterrupting(nint l) => lua_sethook(l, 0, 0, 0);

    private static nint Handle => field != 0 ? field : field = NativeLibrary.Load(Library, typeof(Api).Assembly, null);
}
