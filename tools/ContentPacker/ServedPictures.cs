using System.Xml.Linq;
using SixLabors.ImageSharp;
using Image = SixLabors.ImageSharp.Image;

namespace Vellaro.ContentPacker;

/// <summary>Whole picture files that the server serves by address: those below "Pictures/". They are drawn last, because they may show
/// others of the game's pictures.</summary>
// `<picture of="Pieces/blue.png" width="60"/>` shows another picture. `<frames delay="7">` holds an animation, with one `<svg>` per
// frame and the delay in hundredths of a second.
internal sealed class ServedPictures(IReadOnlyDictionary<string, byte[]> others)
{
    public const string Folder = "Pictures/";

    public byte[] Draw(XElement root) => root.Name.LocalName == "frames" ? Animate(root) : DrawOne(root);

    private byte[] DrawOne(XElement svg)
    {
        const int margins = 2 * sizeof(int);
        return ArtRenderer.Draw(Fill(svg), ArtUse.Of(svg).Density)[..^margins];
    }

    private byte[] Animate(XElement root)
    {
        using var film = Load(root.Elements().First());
        foreach (var svg in root.Elements().Skip(1))
        {
            using var frame = Load(svg);
            film.Frames.AddFrame(frame.Frames.RootFrame);
        }
        foreach (var frame in film.Frames)
            frame.Metadata.GetGifMetadata().FrameDelay = (int)root.Attribute("delay")!;
        film.Metadata.GetGifMetadata().RepeatCount = 0;
        using var gif = new MemoryStream();
        film.SaveAsGif(gif);
        return gif.ToArray();
    }

    private Image Load(XElement svg) => Image.Load(DrawOne(svg));

    private XElement Fill(XElement e)
    {
        if (e.Name.LocalName != "picture")
            return new XElement(e.Name, e.Attributes(), e.Nodes().Select(node => node is XElement child ? Fill(child) : node));
        var address = (string)e.Attribute("of")!;
        var png = others.GetValueOrDefault(address) ?? throw new FormatException($"there is no picture {address}");
        return new XElement("image", e.Attributes().Where(a => a.Name != "of"), new XAttribute("href", "data:image/png;base64," + Convert.ToBase64String(png)));
    }
}
