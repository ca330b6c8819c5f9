namespace Orrin;

/// <summary>Settings kept as content (".asset"), whose element names their type.</summary>
// `<CameraShake magnitude="2" roughness="4"/>` fills the fields of that type.
public abstract class DataAsset
{
    public string Name { get; internal set; } = "";
}
