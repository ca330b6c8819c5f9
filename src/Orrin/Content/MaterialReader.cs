/*
 * Builds a Material from the attributes of one XML element: the shader comes first, as the
 * constructor needs it, then the texture is fetched from AssetCache and the remaining numeric
 * values are set.
 */
using System.Xml.Linq;

namespace Orrin;

/// <summary>Reads materials (".mat"): a shader, a texture and the shader's values.</summary>
// `<material shader="saturation" texture="Art/noise.png" _Sat="1" _Rim="1 1 1 0.5"/>`
internal static class MaterialReader
{
    public static Material Read(XDocument text)
    {
        var root = text.Root!;
        var material = new Material((string?)root.Attribute("shader") ?? throw new FormatException("a material needs a shader"));
        foreach (var attribute in root.Attributes())
        {
            var name = attribute.Name.LocalName;
            // One number such as "1" sets a float, several such as "1 1 1 0.5" a vector. Text that
            // gives no numbers is passed over.
            if (name == "texture")
                material.MainTexture = (Texture)AssetCache.Get(attribute.Value, typeof(Texture), null);
            else if (name != "shader" && Values.Numbers(attribute.Value) is { } numbers)
                if (numbers.Length == 1)
                    material.SetFloat(name, numbers[0]);
                else
                    material.SetVector(name, Values.Vector(numbers));
        }
        return material;
    }
}
