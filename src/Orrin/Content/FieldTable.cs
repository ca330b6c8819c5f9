/*
 * Decides which fields of a type templates and copies may touch, and how each is handled.
 * FieldTable.For builds a table once per type and keeps it; the constructor collects the open
 * fields and asks ShapeOf for their shape, leaving out those without one. FieldCopier goes through
 * Fields in order, while TemplateReader looks fields up by name and uses the shape to choose when
 * to set them.
 */
using System.Reflection;

namespace Orrin;

internal enum FieldShape
{
    /// <summary>Copied as is: numbers, texts, assets.</summary>
    Plain,

    /// <summary>A scene object, transform or component: references within a copied tree point to the copies.</summary>
    Reference,
    /// <summary>
    /// An array or List whose items have a shape themselves; copied item by item.
    /// </summary>
    List,

    /// <summary>A class marked `[Serializable]`, with fields of its own.</summary>
    Record,
}

internal sealed record TemplateField(FieldInfo Info, FieldShape Shape)
{
    public string Name => Info.Name;
    public Type Type => Info.FieldType;
}

/// <summary>The fields of a type that templates can set and copies get: public ones and those marked `[Field]`, base classes
/// first.</summary>
internal sealed class FieldTable
{
    private static readonly Dictionary<Type, FieldTable> Tables = [];
    private readonly Dictionary<string, TemplateField> _byName = new(StringComparer.OrdinalIgnoreCase);

    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private FieldTable(Type type)
    {
        var fields = new List<TemplateField>();
        // Goes from the type up to its bases one level at a time, as reflection doesn't return the
        // private fields of a base class. Inserting at the front puts base fields first.
        for (var at = type; at != null && at != typeof(object); at = at.BaseType)
            fields.InsertRange(0, at.GetFields(Own).Where(IsOpen)
                .Select(f => ShapeOf(f.FieldType) is { } shape ? new TemplateField(f, shape) : null)
                .OfType<TemplateField>());
        Fields = [.. fields];
        // Short names go in first and exact names second, so that an exact name wins: with both
        // `_speed` and `speed`, "speed" finds the latter whatever their order.
        foreach (var field in fields)
            _byName[field.Name.TrimStart('_')] = field;
        foreach (var field in fields)
            _byName[field.Name] = field;
    }

    public TemplateField[] Fields { get; }

    /// <summary>
    /// Readonly fields are left out, and private ones need `[Field]`.
    /// </summary>
    private static bool IsOpen(FieldInfo field) => !field.IsInitOnly && !field.IsDefined(typeof(NonSerializedAttribute))
        && (field.IsPublic || field.IsDefined(typeof(FieldAttribute)));

    /// <summary>Ignores case and leading underscores.</summary>
    public TemplateField? Find(string name) => _byName.GetValueOrDefault(name);

    public static FieldTable For(Type type)
    {
        if (!Tables.TryGetValue(type, out var table))
            Tables[type] = table = new FieldTable(type);
        return table;
    }

    public static bool IsAsset(Type type) => type == typeof(Sprite) || type == typeof(Texture) || type == typeof(SpriteAtlas)
        || type == typeof(Material) || type == typeof(ClipSet) || type == typeof(AudioClip) || type == typeof(TextAsset)
        || type.IsAssignableTo(typeof(DataAsset));

    public static Type? ElementOf(Type type) => type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;

    /// <summary>
    /// Null means that the field can't be set or copied, and the table drops it. The order of the
    /// tests matters.
    /// </summary>
    public static FieldShape? ShapeOf(Type type)
    {
        // A field of type object may hold a scene object, so it is looked up in the map as well.
        if (type.IsAssignableTo(typeof(EngineObject)) || type == typeof(object))
            return FieldShape.Reference;
        if (type.IsAssignableTo(typeof(Delegate)))
            return null;
        // Structs are copied whole, without a look at their fields.
        if (type.IsValueType || IsAsset(type) || Values.IsPlain(type))
            return FieldShape.Plain;
        // A list is only as usable as its items: `List<int>` is a list, `List<Action>` gets null.
        if (ElementOf(type) is { } element)
            return ShapeOf(element) == null ? null : FieldShape.List;
        return type.IsDefined(typeof(SerializableAttribute)) && type.GetConstructor(Type.EmptyTypes) != null ? FieldShape.Record : null;
    }
}
