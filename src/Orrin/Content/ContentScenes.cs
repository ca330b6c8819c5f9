namespace Orrin;

/// <summary>A content scene being loaded. Once the load is done its objects exist but sleep; they wake when the scene is
/// activated.</summary>
public sealed class SceneHandle : AssetHandle<Scene>
{
    private readonly string _address;
    private readonly bool _additive;
    private readonly bool _activates;

    internal SceneHandle(string address, bool additive, bool activates) =>
        (_address, _additive, _activates) = (address, additive, activates);

    public override float Progress => IsDone ? 1f : 0f;

    internal override void LoadNext()
    {
        try
        {
            var entry = Assets.Catalog.Find(_address) ?? throw new FileNotFoundException("there is no such scene");
            var scene = new Scene(entry.Name) { IsAsleep = true };
            TemplateReader.Read(TemplateReader.Parse(Bundles.Read(entry)), _address, scene);
            Result = scene;
            if (_activates)
                Activate();
            Finish();
        }
        catch (Exception e)
        {
            Log.Error($"cannot load {_address}: {e.Message}");
            Finish(e.Message);
        }
    }

    /// <summary>Wakes the scene's objects and makes it the active one.</summary>
    public void Activate()
    {
        if (Result is not { IsAsleep: true } scene)
            return;
        var others = Scenes.All.ToArray();
        Scenes.Add(scene);
        Scenes.SetActive(scene);
        if (!_additive)
            foreach (var other in others)
                Scenes.Unload(other);
        scene.Wake();
    }
}
