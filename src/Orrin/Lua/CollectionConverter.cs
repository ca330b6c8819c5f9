namespace Orrin.Lua;

/// <summary>Scripts get native lists and maps themselves, not copies. A Lua table becomes a new collection; elements that cannot be
/// converted are left out.</summary>
internal static class CollectionConverter
{
    private static readonly Type[] Lists =
    [
        typeof(List<>), typeof(IList<>), typeof(ICollection<>), typeof(IEnumerable<>), typeof(IReadOnlyList<>),
        typeof(IReadOnlyCollection<>), typeof(HashSet<>), typeof(ISet<>), typeof(Queue<>), typeof(Stack<>),
    ];

    private static readonly Type[] Maps = [typeof(Dictionary<,>), typeof(IDictionary<,>), typeof(IReadOnlyDictionary<,>)];

    public static Converter? For(Type type)
    {
        if (type.IsArray)
            return type.GetArrayRank() switch
            {
                1 => Converters.Create(typeof(ListConverter<,>), type, type.GetElementType()!),
                2 => Converters.Create(typeof(GridConverter<>), type.GetElementType()!),
                _ => null,
            };
        if (!type.IsGenericType)
            return null;
        var generic = type.GetGenericTypeDefinition();
        if (Lists.Contains(generic))
            return Converters.Create(typeof(ListConverter<,>), type, type.GetGenericArguments()[0]);
        return Maps.Contains(generic) ? Converters.Create(typeof(MapConverter<,,>), [type, .. type.GetGenericArguments()]) : null;
    }

    /// <summary>Reads by index, so that results never depend on the order in which Lua lists a table.</summary>
    public static List<T> ReadList<T>(nint l, int table)
    {
        if (table < 0)
            table = Api.Top(l) + table + 1;
        Api.NeedStack(l, 16);
        var count = LuaEnv.Of(l).LengthOf(l, table);
        var list = new List<T>(count);
        for (var i = 1; i <= count; i++)
        {
            Api.Push(l, (long)i);
            LuaEnv.Of(l).Index(l, table, i);
            if (Conv<T>.Fits(l, -1) > 0)
                list.Add(Conv<T>.Read(l, -1));
            Api.Pop(l);
        }
        return list;
    }

    /// <summary>Rates a table by how well its first element fits, so that lists of texts and lists of numbers find their own
    /// overloads.</summary>
    public static int FitOf(int element) => element switch
    {
        0 => 1,
        <= 2 => 2,
        _ => 3,
    };
}

internal abstract class CollectionConverter<T> : HandleConverter<T> where T : class
{
    public override T? ReadKey(nint l, int i) => Fits(l, i) > 0 ? Read(l, i) : null;
}

internal sealed class ListConverter<T, TItem> : CollectionConverter<T> where T : class
{
    /// <summary>The first element shows what kind of list it is.</summary>
    protected override int FitsOther(nint l, int i)
    {
        if (Api.Kind(l, i) != LuaKind.Table)
            return 0;
        if (LuaEnv.Of(l).LengthOf(l, i) == 0)
            return 2;
        Api.NeedStack(l, 16);
        var table = i < 0 ? Api.Top(l) + i + 1 : i;
        Api.Push(l, 1L);
        LuaEnv.Of(l).Index(l, table, 1);
        var fit = CollectionConverter.FitOf(Conv<TItem>.Fits(l, -1));
        Api.Pop(l);
        return fit;
    }

    protected override T? ReadOther(nint l, int i)
    {
        if (Api.Kind(l, i) != LuaKind.Table)
            throw Wrong(l, i);
        var list = CollectionConverter.ReadList<TItem>(l, i);
        if (typeof(T).IsArray)
            return (T)(object)list.ToArray();
        return typeof(T).IsAssignableFrom(typeof(List<TItem>)) ? (T)(object)list
            : typeof(T).IsInterface ? (T)(object)new HashSet<TItem>(list)
            : (T)Activator.CreateInstance(typeof(T), list)!;
    }
}

/// <summary>A layout such as a board's: a table of columns, each of them a table. `false` is an empty place. Scripts read a native one
/// with `grid:Get(x, y)`, which counts from 0.</summary>
internal sealed class GridConverter<TItem> : CollectionConverter<TItem[,]>
{
    protected override int FitsOther(nint l, int i) => Api.Kind(l, i) == LuaKind.Table ? 2 : 0;

    protected override TItem[,]? ReadOther(nint l, int i)
    {
        if (Api.Kind(l, i) != LuaKind.Table)
            throw Wrong(l, i);
        var columns = CollectionConverter.ReadList<LuaTable>(l, i);
        var grid = new TItem[columns.Count, columns.Count == 0 ? 0 : columns.Max(column => column.Length)];
        for (var x = 0; x < columns.Count; x++)
            using (var column = columns[x])
                for (var y = 0; y < column.Length; y++)
                    if (column.Get<int, object?>(y + 1) is not (null or false))
                        grid[x, y] = column.Get<int, TItem>(y + 1);
        return grid;
    }
}

internal sealed class MapConverter<T, TKey, TValue> : CollectionConverter<T> where T : class where TKey : notnull
{
    protected override int FitsOther(nint l, int i) => Api.Kind(l, i) == LuaKind.Table ? 2 : 0;

    protected override T? ReadOther(nint l, int i)
    {
        if (Api.Kind(l, i) != LuaKind.Table)
            throw Wrong(l, i);
        var table = i < 0 ? Api.Top(l) + i + 1 : i;
        Api.NeedStack(l, 16);
        var map = new Dictionary<TKey, TValue>();
        Api.PushNil(l);
        while (Api.Next(l, table))
        {
            if (Conv<TKey>.Fits(l, -2) > 0 && Conv<TValue>.Fits(l, -1) > 0)
                map[Conv<TKey>.Read(l, -2)] = Conv<TValue>.Read(l, -1);
            Api.Pop(l);
        }
        return (T)(object)map;
    }
}
