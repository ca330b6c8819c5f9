using SkiaSharp;

namespace Vellaro.Preview;

/// `Preview [--zoom 2] ADDRESS... OUT.png`: draws what the packed content holds side by side; "*" stands for any part of an
/// address.
internal static class Program
{
    private static int Main(string[] args)
    {
        var zoom = 1f;
        if (args is ["--zoom", var number, ..])
            (zoom, args) = (float.Parse(number, System.Globalization.CultureInfo.InvariantCulture), args[2..]);
        if (args.Length < 2)
        {
            Console.Error.WriteLine("usage: Preview ADDRESS... OUT.png");
            return 2;
        }
        Assets.Open(ContentFolder.Find());
        var found = args[..^1].SelectMany(p => Assets.Catalog.Assets
            .Where(e => e.Kind == AssetKind.Sprite && System.IO.Enumeration.FileSystemName.MatchesSimpleExpression(p, e.Address, false))).ToArray();
        if (found.Length == 0)
        {
            Console.Error.WriteLine("no picture has such an address");
            return 1;
        }
        File.WriteAllBytes(args[^1], ContactSheet.Draw([.. found.Select(e => Assets.Load<Sprite>(e.Address)!)], zoom));
        return 0;
    }
}
