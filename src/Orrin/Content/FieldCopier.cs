/*
 * Copies field values between two objects of one type and turns references within a copied tree
 * towards the copies. FieldCopier walks the fields that FieldTable lists and passes their values
 * through a CopyMap, which calls back into FieldCopier for nested records. The map must hold the
 * pairs of originals and copies before fields are copied, as it leaves a reference it doesn't know
 * unchanged.
 */
using System.Collections;
using System.Linq.Expressions;

namespace Orrin;

/// <summary>Copies the template fields of one type from object to object. Types that are copied often get compiled code.</summary>
internal sealed class FieldCopier(Type type)
{
    private const int CallsBeforeCompiling = 24;
    private static readonly Dictionary<Type, FieldCopier> Copiers = [];
    private readonly TemplateField[] _fields = FieldTable.For(type).Fields;
    private Action<object, object, CopyMap>? _compiled;
    private int _calls;

    public static FieldCopier For(Type type)
    {
        if (!Copiers.TryGetValue(type, out var copier))
            Copiers[type] = copier = new FieldCopier(type);
        return copier;
    }

    public void Copy(object from, object to, CopyMap map)
    {
        // The first 24 calls use reflection; the 25th compiles, so rarely copied types don't pay
        // for it.
        if (_compiled == null && ++_calls > CallsBeforeCompiling)
            _compiled = Compile();
        if (_compiled != null)
            _compiled(from, to, map);
        else
            foreach (var field in _fields)
                field.Info.SetValue(to, map.Copy(field.Info.GetValue(from), field.Shape));
    }

    private Action<object, object, CopyMap> Compile()
    {
        var from = Expression.Parameter(typeof(object));
        var to = Expression.Parameter(typeof(object));
        var map = Expression.Parameter(typeof(CopyMap));
        var body = new List<Expression>();
        foreach (var (info, shape) in _fields)
        {
            // A plain value is assigned directly, without the boxing and the map call that the
            // other shapes need. The field is reached through its declaring type, which may be a
            // base class.
            var value = (Expression)Expression.Field(Expression.Convert(from, info.DeclaringType!), info);
            if (shape != FieldShape.Plain)
                value = Expression.Convert(Expression.Call(map, nameof(CopyMap.Copy), null, Expression.Convert(value, typeof(object)),
                    Expression.Constant(shape)), info.FieldType);
            body.Add(Expression.Assign(Expression.Field(Expression.Convert(to, info.DeclaringType!), info), value));
        }
        // Gives the block a body even if the type has no fields, and no result, as the delegate
        // returns nothing.
        body.Add(Expression.Empty());
        return Expression.Lambda<Action<object, object, CopyMap>>(Expression.Block(body), from, to, map).Compile();
    }
}

/// <summary>Maps the objects of a tree to their copies.</summary>
internal sealed class CopyMap
{
    /// <summary>
    /// Compares by identity, so an object that defines its own equality can't be taken for another.
    /// </summary>
    private readonly Dictionary<EngineObject, EngineObject> _copies = new(ReferenceEqualityComparer.Instance);

    public void Clear() => _copies.Clear();
    public void Add(EngineObject original, EngineObject copy) => _copies.Add(original, copy);

    public object? Copy(object? value, FieldShape shape) => value == null ? null : shape switch
    {
        FieldShape.Reference => value is EngineObject o && _copies.TryGetValue(o, out var copy) ? copy : value,
        FieldShape.List => CopyList((IList)value),
        FieldShape.Record => CopyRecord(value),
        _ => value,
    };

    private object CopyList(IList from)
    {
        var type = from.GetType();
        var shape = FieldTable.ShapeOf(FieldTable.ElementOf(type)!) ?? FieldShape.Plain;
        if (from is Array array)
        {
            // The clone already holds plain items; others are replaced one by one.
            var copy = (Array)array.Clone();
            if (shape != FieldShape.Plain)
                for (var i = 0; i < copy.Length; i++)
                    copy.SetValue(Copy(array.GetValue(i), shape), i);
            return copy;
        }
        var list = (IList)Activator.CreateInstance(type)!;
        foreach (var item in from)
            list.Add(Copy(item, shape));
        return list;
    }

    private object CopyRecord(object from)
    {
        // Needs the parameterless constructor that FieldTable.ShapeOf checks for. The same map is
        // passed on, so references inside the record are turned too.
        var copy = Activator.CreateInstance(from.GetType())!;
        FieldCopier.For(from.GetType()).Copy(from, copy, this);
        return copy;
    }
}
