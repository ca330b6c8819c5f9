using System.Runtime.CompilerServices;

namespace Orrin;

/// <summary>Updates a changed template and its live copies while the program runs.</summary>
internal static class TemplateRefresh
{
    private static readonly ConditionalWeakTable<SceneObject, List<WeakReference<SceneObject>>> Copies = [];
    private static readonly CopyMap Same = new();

    public static void Track(SceneObject original, SceneObject copy)
    {
        if (ContentWatch.Folder == null)
            return;
        var copies = Copies.GetOrCreateValue(original);
        if (copies.Count == copies.Capacity)
        {
            // Most copies are short-lived, so drop the dead ones before growing.
            copies.RemoveAll(static c => !c.TryGetTarget(out var known) || !known.Exists);
            copies.EnsureCapacity(copies.Count * 2);
        }
        copies.Add(new WeakReference<SceneObject>(copy));
    }

    public static void Run(SceneObject template, AssetEntry entry)
    {
        var scene = new Scene(entry.Address) { IsAsleep = true };
        var fresh = TemplateReader.Read(TemplateReader.Parse(Bundles.Read(entry)), entry.Address, scene)!;
        if (Copies.TryGetValue(template, out var copies))
            foreach (var copy in copies)
                if (copy.TryGetTarget(out var live) && live.Exists)
                    Patch(live, template, fresh);
        Patch(template, Templates.Copy(template, null, scene), fresh);
        AssetCache.Put(entry.Address, template);
    }

    /// <summary>Applies the differences between the old and new versions to an object, keeping the object's own changes.</summary>
    private static void Patch(SceneObject live, SceneObject old, SceneObject fresh)
    {
        if (!fresh.Transform.HasSamePlace(old.Transform))
            live.Transform.CopyPlace(fresh.Transform);
        if (fresh.ActiveSelf != old.ActiveSelf)
            live.SetActive(fresh.ActiveSelf);
        foreach (var component in fresh.Components)
        {
            var type = component.GetType();
            var target = live.GetComponent(type) ?? live.AddComponent(type);
            var before = old.GetComponent(type);
            foreach (var field in FieldTable.For(type).Fields)
                if (field.Shape == FieldShape.Plain && field.Info.GetValue(component) is var value
                    && (before == null || !Equals(value, field.Info.GetValue(before))))
                    field.Info.SetValue(target, Same.Copy(value, field.Shape));
        }
        foreach (var child in old.Transform.Children)
            if (fresh.Find(child.Name) == null)
                EngineObject.DestroyNow(live.Find(child.Name));
        foreach (var child in fresh.Transform.Children)
            if (live.Find(child.Name) is { } same && old.Find(child.Name) is { } was)
                Patch(same, was, child.Object);
            else if (live.Find(child.Name) == null)
            {
                var added = Templates.Copy(child.Object, live.Transform, null);
                added.Name = child.Name;
                added.SetActive(child.Object.ActiveSelf);
            }
    }
}
