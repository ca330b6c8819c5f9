/*
 * Measures what calls cost in both directions between native code and Lua, what a replaceable
 * method costs, and how much memory script instances leave behind. FromNative and FromScripts each
 * time the same work through RawLua, which calls the Lua library directly, and through the
 * binding; Run prints the bound time and its ratio to the raw one. Best does the timing for these
 * and for HookCost. Leaked instead compares the memory of both heaps before and after many objects
 * are made and destroyed.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Orrin.Lua;
using ZEPHEngine;

namespace Vellaro.Bench;

/// <summary>The cost of calls between native code and scripts, each next to the Lua library's own call in the same run.</summary>
internal static unsafe class CallsBench
{
    /// <summary>
    /// Each round given to Best must make exactly this many calls, as it divides by it. The script
    /// in FromScripts has the number written out and must change along with it.
    /// </summary>
    private const int Calls = 20_000;
    private const int Rounds = 300;

    public static int Run(string[] args)
    {
        using var env = new LuaEnv();
        Exposed.Add(typeof(CallsBench).Assembly);
        Exposed.Add(typeof(Launcher).Assembly);
        var count = args.Length > 0 ? int.Parse(args[0]) : 1_000_000;
        var (raw, bound) = FromNative(env);
        Print("lua-call-ns", bound, "ns");
        Print("lua-call-ratio", bound / raw, "times");
        (raw, bound) = FromScripts(env);
        Print("native-call-ns", bound, "ns");
        Print("native-call-ratio", bound / raw, "times");
        Print("hook-ns", HookCost(), "ns");
        Print("leaked-bytes", Leaked(env, count), "bytes");
        return 0;
    }

    private static void Print(string name, double value, string unit) =>
        Console.WriteLine(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{name}: {value:0.##} {unit}"));

    /// <summary>Nanoseconds of the fastest round, as the others were disturbed.</summary>
    private static double Best(Action round)
    {
        var best = double.MaxValue;
        for (var i = 0; i < Rounds; i++)
        {
            var start = TimeProvider.System.GetTimestamp();
            round();
            // A round of 2 ms, divided by 20,000 calls, gives 100 ns.
            best = Math.Min(best, TimeProvider.System.GetElapsedTime(start).TotalNanoseconds / Calls);
        }
        return best;
    }

    private static (double Raw, double Bound) FromNative(LuaEnv env)
    {
        env.DoString("function add(a, b) return a + b end");
        var add = env.Global.Get<Func<double, double, double>>("add");
        using var plain = new RawLua("function add(a, b) return a + b end");
        var sum = 0.0;
        // Adding to the captured sum uses each result on both sides, so the two loops differ
        // mainly in how they reach Lua.
        return (Best(() => sum += plain.CallAdd(Calls)), Best(() =>
        {
            for (var i = 0; i < Calls; i++)
                sum += add(i, 1.0);
        }));
    }

    private static (double Raw, double Bound) FromScripts(LuaEnv env)
    {
        // The raw side passes its function as the chunk's argument. For the bound side that header
        // is cut off and Sums.Add is looked up once per round, so the lookup is hardly felt in the
        // time of a call.
        const string loop = "local add = ... for i = 1, 20000 do add(i, 1.5) end";
        using var plain = new RawLua("");
        plain.Load(loop);
        var bound = (LuaFunction)env.DoString($"local f = ... return function() local add = CS.Vellaro.Bench.Sums.Add {loop.Replace("local add = ... ", "")} end")[0]!;
        return (Best(plain.RunLoaded), Best(bound.Act));
    }

    /// <summary>A method that was never replaced, compared with its twin without a slot.</summary>
    private static double HookCost()
    {
        var (hooked, bare) = (new Hooked(), new Bare());
        var sum = 0;
        var plain = Best(() =>
        {
            for (var i = 0; i < Calls; i++)
                sum += bare.Next(i);
        });
        var slotted = Best(() =>
        {
            for (var i = 0; i < Calls; i++)
                sum += hooked.Next(i);
        });
        // Where the difference is smaller than the noise it can fall below zero, which is shown as
        // 0.
        return Math.Max(0, slotted - plain);
    }

    /// <summary>Script instances and handlers, half of them pointing at each other across both heaps until their object is
    /// destroyed.</summary>
    private static double Leaked(LuaEnv env, int count)
    {
        // The table holds the object, and the handler holds the table. Once Make stores both in
        // the object, a ring runs through the two heaps, which neither collector can see as a
        // whole.
        env.DoString("""
            function make(o)
                local self = { object = o, list = { 1, 2, 3 } }
                self.handler = function() return self.object end
                return self
            end
            """);
        var make = env.Global.Get<Func<Counter, LuaTable>>("make");
        // The runtime itself keeps a few kilobytes when it compiles frequently used methods.
        Make(count);
        var before = Memory();
        Make(count);
        // The growth over all instances together, not for each; a shrinking heap counts as 0.
        return Math.Max(0, Memory() - before);

        void Make(int instances)
        {
            for (var i = 0; i < instances; i++)
            {
                var o = new Counter();
                o.Script = make(o);
                o.Handler = o.Script.Get<Func<Counter>>("handler");
                // Destroying the object is what has to break the ring; without it, this would
                // measure rings still closed.
                EngineObject.DestroyNow(o);
                if (i % 10_000 == 0)
                    Settle();
            }
        }

        void Settle()
        {
            // The order matters: finalizers can run only for what a collection has found dead, and
            // Tick comes last so that the Lua side can let go of what they released.
            GC.Collect();
            GC.WaitForPendingFinalizers();
            env.Tick();
        }

        double Memory()
        {
            // Freeing something in one heap can release objects in the other, which only the next
            // pass finds, hence several passes over both.
            for (var i = 0; i < 4; i++)
            {
                Settle();
                env.FullGc();
            }
            return GC.GetTotalMemory(true) + env.MemoryKb * 1024;
        }
    }

    /// <summary>The Lua library itself, without the binding.</summary>
    private sealed class RawLua : IDisposable
    {
        private readonly KeraLua.Lua _lua = new();
        private readonly nint _l;

        public RawLua(string code)
        {
            _lua.DoString(code);
            _l = _lua.Handle;
        }

        /// <summary>
        /// Needs a global `add`, defined by the code given to the constructor. The stack goes from
        /// [add] to [add, add, i, 1] and, after the call, to [add, result]; a call consumes its
        /// function, so a copy is pushed each time. Setting the top to -2 removes one value, and
        /// after the loop that is `add` itself.
        /// </summary>
        public double CallAdd(int calls)
        {
            var sum = 0.0;
            lua_getglobal(_l, "add");
            for (var i = 0; i < calls; i++)
            {
                lua_pushvalue(_l, -1);
                lua_pushnumber(_l, i);
                lua_pushnumber(_l, 1.0);
                lua_pcallk(_l, 2, 1, 0, 0, 0);
                sum += lua_tonumberx(_l, -1, 0);
                lua_settop(_l, -2);
            }
            lua_settop(_l, -2);
            return sum;
        }

        /// <summary>
        /// Leaves the compiled chunk on top of the stack, where RunLoaded expects it; nothing else
        /// may be pushed in between.
        /// </summary>
        public void Load(string code) => _lua.LoadString(code);

        public void RunLoaded()
        {
            // The call takes the copy and its one argument, the native Add, off the stack, so the
            // chunk stays for the next round.
            lua_pushvalue(_l, -1);
            lua_pushcclosure(_l, &Add, 0);
            if (lua_pcallk(_l, 1, 0, 0, 0, 0) != 0)
                throw new InvalidOperationException(_lua.ToString(-1));
        }

        /// <summary>
        /// Lua calls this through a plain C pointer, so it must be static and cannot be called from
        /// managed code. The return value is the number of results pushed, not the sum.
        /// </summary>
        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        private static int Add(nint l)
        {
            lua_pushnumber(l, lua_tonumberx(l, 1, 0) + lua_tonumberx(l, 2, 0));
            return 1;
        }

        public void Dispose() => _lua.Dispose();

        [DllImport("lua54")] private static extern int lua_getglobal(nint l, string name);
        /// <summary>
        /// Leaving out the GC transition suits only very short calls that do not come back into
        /// managed code. lua_pcallk must keep it, as it can run Add.
        /// </summary>
        [DllImport("lua54"), SuppressGCTransition] private static extern void lua_pushvalue(nint l, int i);
        [DllImport("lua54"), SuppressGCTransition] private static extern void lua_pushnumber(nint l, double n);
        [DllImport("lua54"), SuppressGCTransition] private static extern double lua_tonumberx(nint l, int i, nint ok);
        [DllImport("lua54"), SuppressGCTransition] private static extern void lua_settop(nint l, int i);
        [DllImport("lua54")] private static extern void lua_pushcclosure(nint l, delegate* unmanaged[Cdecl]<nint, int> f, int n);
        [DllImport("lua54")] private static extern int lua_pcallk(nint l, int args, int results, int handler, nint context, nint k);
    }
}

/// <summary>
/// The script text in FromScripts names this class and method, so renaming either breaks it only
/// when the bench runs.
/// </summary>
public static class Sums
{
    public static double Add(double a, double b) => a + b;
}

/// <summary>An object and its script instance, which hold each other.</summary>
public sealed class Counter : EngineObject
{
    public override string Name { get; set; } = "counter";
    public LuaTable? Script;
    public Func<Counter>? Handler;
}

/// <summary>
/// HookCost subtracts the time of Bare, which is marked NoHotfix, from that of this class. The two
/// bodies must stay alike, and neither may be inlined, or the difference would no longer be that of
/// the slot.
/// </summary>
public class Hooked
{
    private int _last;

    [MethodImpl(MethodImplOptions.NoInlining)]
    public int Next(int n) => _last += n;
}

[NoHotfix]
public class Bare
{
    private int _last;

    [MethodImpl(MethodImplOptions.NoInlining)]
    public int Next(int n) => _last += n;
}
