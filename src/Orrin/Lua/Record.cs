using System.Collections.Concurrent;
using System.Reflection;

namespace Orrin.Lua;

/// <summary>Fills plain records from tables: each public field and settable property takes the value of the key with its name.</summary>
internal static class Record
{
    private sealed record Member(string Name, Converter Converter, Action<object, object?> Set);

    private static readonly ConcurrentDictionary<Type, Member[]> Members = new();

    /// <summary>Absent keys keep the default. The record may be a boxed struct.</summary>
    public static void Fill(object record, nint l, int table)
    {
        if (table < 0)
            table = Api.Top(l) + table + 1;
        var env = LuaEnv.Of(l);
        Api.NeedStack(l, 16);
        foreach (var member in Members.GetOrAdd(record.GetType(), MembersOf))
        {
            Api.Push(l, member.Name);
            env.Index(l, table, member.Name);
            try
            {
                if (!Api.IsNone(l, -1))
                    member.Set(record, member.Converter.ReadAny(l, -1));
            }
            catch (InvalidCastException e)
            {
                throw new InvalidCastException($"{Converters.NameOf(record.GetType())}.{member.Name}: {e.Message}");
            }
            Api.Pop(l);
        }
    }

    private static Member[] MembersOf(Type type) =>
    [
        .. type.GetFields(BindingFlags.Instance | BindingFlags.Public).Where(f => !f.IsInitOnly)
            .Select(f => new Member(f.Name, Converters.Of(f.FieldType), f.SetValue)),
        .. type.GetProperties(BindingFlags.Instance | BindingFlags.Public)
            .Where(p => p.SetMethod is { IsPublic: true } && p.GetIndexParameters().Length == 0)
            .Select(p => new Member(p.Name, Converters.Of(p.PropertyType), p.SetValue)),
    ];
}
