/*
 * Turns parsed XML into scene objects with components, or fills the fields of a single object.
 * Read makes the roots; ReadObject and ReadInto then descend through the elements, placing each
 * object before its children and components. Plain fields are set on the way, but values that may
 * point to other objects wait in _references until the tree is complete, and Read then runs them
 * in order. Most errors are caught around one attribute or field and passed to Problem, so reading
 * goes on with the rest.
 */
using System.Collections;
using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace Orrin;

/// <summary>Builds object trees from XML.</summary>
// Nested `<object>` elements are objects, `<template of="...">` elements are copies of other templates, and every other element
// is a component whose attributes set its fields by name. Inside a template, `<object path="...">` and existing components are
// changed instead of added.
internal sealed class TemplateReader
{
    private readonly string _address;
    /// <summary>
    /// Takes the root objects and is searched for references by root name. Null when Fill is used.
    /// </summary>
    private readonly Scene? _scene;
    /// <summary>
    /// Assignments put off until the tree exists.
    /// </summary>
    private readonly List<Action> _references = [];

    private TemplateReader(string address, Scene? scene) => (_address, _scene) = (address, scene);

    /// <summary>Reports the address, the line and what is wrong there. The rest of the template is still used.</summary>
    public static event Action<string, int, string>? ProblemFound;

    /// <summary>
    /// Line info has to be kept here, as Problem reads it from the elements.
    /// </summary>
    public static XDocument Parse(byte[] xml) => XDocument.Load(new MemoryStream(xml), LoadOptions.SetLineInfo);

    /// <summary>Reads all root objects into the sleeping scene and returns the first.</summary>
    public static SceneObject? Read(XDocument text, string address, Scene scene)
    {
        var reader = new TemplateReader(address, scene);
        SceneObject? first = null;
        var root = text.Root!;
        // Below `<scene>` each child is a root; any other document is a single object.
        foreach (var e in root.Name == "scene" ? root.Elements() : [root])
        {
            // The first object goes into the cache as soon as it is made, before its content is
            // read, so that a reference to this address from within finds it instead of loading it
            // again.
            var o = reader.ReadObject(e, null, false, 0, first == null ? o => AssetCache.Put(address, o) : null);
            first ??= o;
        }
        // A record read here can add references of its own.
        for (var i = 0; i < reader._references.Count; i++)
            reader._references[i]();
        return first;
    }

    public static void Fill(object target, XElement e, string address)
    {
        // Without an owner, fields are set at once and paths have no object to start from;
        // addresses of templates still work.
        var reader = new TemplateReader(address, null);
        reader.FillFields(target, e, null);
    }

    private SceneObject ReadObject(XElement e, Transform? parent, bool ui, int layer, Action<SceneObject>? onMade = null)
    {
        // Inherited from the parent unless the element says otherwise.
        ui = (bool?)e.Attribute("ui") ?? ui;
        // Only roots are given the scene; children are attached through their parent.
        var scene = parent == null ? _scene : null;
        // A root without a name is called after its address, less folder and extension. For a
        // child, null lets the template's name or "object" apply below.
        var name = (string?)e.Attribute("name") ?? (parent == null ? Path.GetFileNameWithoutExtension(_address) : null);
        SceneObject o;
        // If the template can't be loaded, Load has reported it, and an empty object takes its
        // place so that the element's content is still read.
        if (e.Name == "template" && (string?)e.Attribute("of") is { } address
            && Load(e, address, typeof(SceneObject)) is SceneObject original)
        {
            o = Templates.Copy(original, parent, scene);
            o.Name = name ?? original.Name;
            // Starts from the template's own state; an `active` attribute is applied later, in
            // ReadInto.
            o.Transform.Object.SetActive(original.ActiveSelf);
        }
        else
        {
            if (e.Name != "object" && e.Name != "template")
                Problem(e, $"'{e.Name}' stands where an object is expected");
            o = new SceneObject(name ?? "object", parent, ui, false, scene) { Layer = layer };
            o.SetActive(true);
        }
        onMade?.Invoke(o);
        ReadInto(o, e);
        return o;
    }

    private void ReadInto(SceneObject o, XElement e)
    {
        // Comes before the children, which take over this object's layer and whether it has a
        // rectangle.
        ReadPlace(o, e);
        // Counts the components that were there before this element, such as those copied from a
        // template. Only these are changed by a matching element, so two equal elements on a new
        // object add two components.
        var known = o.Components.Count;
        foreach (var child in e.Elements())
        {
            if (child.Name == "object" && (string?)child.Attribute("path") is { } path)
            {
                // Changes an existing object; if none is found, the element and its content are
                // skipped.
                if (o.Find(path) is { } found)
                    ReadInto(found, child);
                else
                    Problem(child, $"{o.Name} has no object '{path}'");
            }
            else if (child.Name == "object" || child.Name == "template")
                ReadObject(child, o.Transform, o.Rect != null, o.Layer);
            else
                ReadComponent(o, child, known);
        }
    }

    private void ReadComponent(SceneObject o, XElement e, int known)
    {
        var type = TypeNames.Find(e.Name.LocalName, typeof(Component));
        if (type == null)
        {
            Problem(e, $"there is no component {e.Name}");
            return;
        }
        // The type has to match exactly; a derived component isn't taken for its base.
        var component = o.Components.Take(known).FirstOrDefault(c => c.GetType() == type) ?? o.AddComponent(type);
        FillFields(component, e, o);
    }

    private void FillFields(object target, XElement e, SceneObject? owner)
    {
        var fields = FieldTable.For(target.GetType());
        foreach (var attribute in e.Attributes())
        {
            // The order decides: `enabled` on a component comes before its fields, and fields
            // before open attributes. Open attributes are put off whatever their value, as it may
            // be the path of an object not yet read.
            var name = attribute.Name.LocalName;
            if (target is Component component && name == "enabled")
                component.Enabled = attribute.Value is "true" or "1";
            else if (fields.Find(name) is { } field)
                SetField(target, field, e, owner, () => ReadText(field.Type, attribute.Value, e, owner));
            else if (target is IOpenFields open)
                _references.Add(() => Try(e, name, () => open.SetOpenField(name, attribute.Value, () => ReadAny(attribute.Value, owner))));
            else
                Problem(e, $"{target.GetType().Name} has no field '{name}'");
        }
        // Elements set fields too, for lists and records that don't fit into an attribute.
        foreach (var child in e.Elements())
            if (fields.Find(child.Name.LocalName) is not { } field)
                Problem(child, $"{target.GetType().Name} has no field '{child.Name}'");
            else
                SetField(target, field, child, owner, () => ReadElement(field.Type, child, owner));
    }

    /// <summary>References are resolved once the whole tree exists.</summary>
    private void SetField(object target, TemplateField field, XElement e, SceneObject? owner, Func<object?> read)
    {
        // Reading the value happens inside Try as well, so text that can't be read is reported and
        // leaves the field as it was.
        void Set() => Try(e, field.Name, () =>
        {
            // Null, as from an empty reference, keeps the field's present value.
            if (read() is { } value)
                field.Info.SetValue(target, value);
        });

        // A number can be set now, but a reference may name a sibling further down. Lists and
        // records wait too, as they may contain references.
        if (owner != null && field.Shape != FieldShape.Plain)
            _references.Add(Set);
        else
            Set();
    }

    private void Try(XElement e, string name, Action action)
    {
        try
        {
            action();
        }
        catch (Exception x)
        {
            Problem(e, $"{name}: {x.Message}");
        }
    }

    /// <summary>For fields without a specific type.</summary>
    private object? ReadAny(string text, SceneObject? owner)
    {
        // Quotes are tested first, so 'true' and '12' in quotes stay text.
        if (text.Length >= 2 && text[0] == '\'' && text[^1] == '\'')
            return text[1..^1];
        if (text is "true" or "false")
            return text == "true";
        // Whole numbers come before others: "3" gives an int, while "3.5" falls through to
        // Values.Numbers.
        if (int.TryParse(text, CultureInfo.InvariantCulture, out var whole))
            return whole;
        if (Values.Numbers(text) is [var number])
            return number;
        // Templates are left to FindReference, which returns them as objects.
        return Assets.Catalog.Find(text) is { Kind: not AssetKind.Template } ? AssetCache.Get(text, typeof(object), null)
            : FindReference(typeof(SceneObject), text, owner);
    }

    private object? ReadText(Type type, string text, XElement e, SceneObject? owner)
    {
        if (FieldTable.ElementOf(type) is { } element)
        {
            // Items of primitive types may be parted by spaces, so "1 2;3" gives three numbers.
            // Others are split at semicolons alone, since "1 2;3 4" has to give two vectors.
            var parts = element.IsPrimitive ? text.Split([';', ' '], StringSplitOptions.RemoveEmptyEntries)
                : text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            return MakeList(type, element, parts.Select(p => ReadText(element, p, e, owner)));
        }
        if (type == typeof(object))
            return ReadAny(text, owner);
        if (type.IsAssignableTo(typeof(EngineObject)))
            return text == "" ? null : FindReference(type, text, owner);
        if (FieldTable.IsAsset(type))
            return text == "" ? null : AssetCache.Get(text, type, null);
        return Values.Read(type, text);
    }

    /// <summary>A list of items, or the attributes and elements of one record.</summary>
    // `<items><item .../></items>`
    private object? ReadElement(Type type, XElement e, SceneObject? owner)
    {
        if (FieldTable.ElementOf(type) is { } element)
            return MakeList(type, element, e.Elements().Select(i => ReadElement(element, i, owner)));
        // An item such as `<item value="3"/>` is read like an attribute. Records are excepted, as
        // `value` may be one of their own fields.
        if ((string?)e.Attribute("value") is { } text && FieldTable.ShapeOf(type) != FieldShape.Record)
            return ReadText(type, text, e, owner);
        var record = Activator.CreateInstance(type)!;
        // Passing the owner on puts off the record's own references; Read's loop reaches them, as
        // they are added at the end of the list.
        FillFields(record, e, owner);
        return record;
    }

    private static IList MakeList(Type type, Type element, IEnumerable<object?> items)
    {
        // Read completely first, since an array needs its length and an item that throws must not
        // leave half a list.
        var all = items.ToArray();
        if (type.IsArray)
        {
            var array = Array.CreateInstance(element, all.Length);
            for (var i = 0; i < all.Length; i++)
                array.SetValue(all[i], i);
            return array;
        }
        var list = (IList)Activator.CreateInstance(type)!;
        foreach (var item in all)
            list.Add(item);
        return list;
    }

    /// <summary>"." is the object itself and "/" the root. Other paths are looked up below the object, then below each parent.
    /// The address of another template refers to the template itself. The suffix ":Component" selects one of its components.</summary>
    private object FindReference(Type type, string text, SceneObject? owner)
    {
        // The suffix replaces the type asked for, and the rest is looked up as usual. A colon at
        // the very start doesn't count as a suffix.
        if (text.LastIndexOf(':') is > 0 and var colon)
        {
            type = TypeNames.Find(text[(colon + 1)..], typeof(Component))
                ?? throw new FormatException($"there is no component {text[(colon + 1)..]}");
            text = text[..colon];
        }
        // The address of a template wins over an object with the same path.
        var found = Assets.Catalog.Find(text) is { Kind: AssetKind.Template } ? (SceneObject)AssetCache.Get(text, typeof(SceneObject), null)
            : text == "." ? owner
            : text == "/" ? owner?.Transform.Root.Object
            : Nearest(text, owner);
        if (found == null)
            throw new FormatException($"there is no object or template '{text}'");
        // A field of type object or EngineObject also gets the scene object itself; only more
        // specific types lead to the transform or a component.
        return type.IsAssignableFrom(typeof(SceneObject)) ? found
            : type.IsAssignableTo(typeof(Transform)) ? found.Transform
            : found.GetComponent(type) ?? throw new FormatException($"'{text}' has no {type.Name}");
    }

    private SceneObject? Nearest(string path, SceneObject? owner)
    {
        // Starts below the owner and widens the search parent by parent, so the nearest match
        // wins.
        for (var at = owner?.Transform; at != null; at = at.Parent)
            if (at.Find(path) is { } found)
                return found.Object;
        // Roots have no parent to be found from, so the first part of the path is compared with
        // their names: "Hud/Score" looks for "Score" below the root "Hud".
        var slash = path.IndexOf('/');
        var root = _scene?.Roots.FirstOrDefault(r => r.Name == (slash < 0 ? path : path[..slash]));
        return slash < 0 ? root : root?.Find(path[(slash + 1)..]);
    }

    private object? Load(XElement e, string address, Type type)
    {
        try
        {
            return AssetCache.Get(address, type, null);
        }
        catch (Exception x)
        {
            Problem(e, $"{address}: {x.Message}");
            return null;
        }
    }

    private void ReadPlace(SceneObject o, XElement e)
    {
        // Each attribute has its own try, so a bad one doesn't keep the others from being applied.
        foreach (var attribute in e.Attributes())
            try
            {
                if (!TemplatePlace.Set(o, attribute.Name.LocalName, attribute.Value, e))
                    Problem(e, $"an object has no '{attribute.Name}'");
            }
            catch (Exception x)
            {
                Problem(e, $"{attribute.Name}: {x.Message}");
            }
    }

    private void Problem(XElement at, string what)
    {
        var line = ((IXmlLineInfo)at).LineNumber;
        // Goes to the listeners if there are any, as during ContentCheck.Run, and to the log
        // otherwise.
        if (ProblemFound != null)
            ProblemFound(_address, line, what);
        else
            Log.Warning($"{_address}({line}): {what}");
    }
}
