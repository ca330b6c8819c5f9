namespace Vellaro.Preview;

/// <summary>Draws packed content, so that nobody has to start the game to see a picture.</summary>
internal static class Program
{
    private static int Main(string[] args)
    {
        Options options;
        try
        {
            options = Options.Parse(args);
        }
        catch (FormatException e)
        {
            Console.Error.WriteLine($"{e.Message}\n{Options.Help}");
            return 2;
        }
        System.Reflection.Assembly.Load("Vellaro");
        Assets.Open(ContentFolder.Find());
        var found = options.Addresses.SelectMany(p => Assets.Catalog.Assets
            .Where(e => System.IO.Enumeration.FileSystemName.MatchesSimpleExpression(p, e.Address, false))).ToArray();
        var sprites = found.Where(e => e.Kind == AssetKind.Sprite).Select(e => Assets.Load<Sprite>(e.Address)!).ToArray();
        var shown = found.Where(e => e.Kind is AssetKind.Template or AssetKind.Scene).ToArray();
        if (sprites.Length + shown.Length == 0 && !options.IsBattle)
        {
            Console.Error.WriteLine("no picture, template or scene has such an address");
            return 1;
        }
        if ((shown.Length > 0 || options.IsBattle) && VirtualDisplay.RunAgain(args) is { } code)
            return code;
        try
        {
            File.WriteAllBytes(options.Output, shown.Length > 0 || options.IsBattle ? Stills.Draw(shown, options) : ContactSheet.Draw(sprites, options.Zoom));
            return 0;
        }
        catch (Orrin.Lua.LuaException e)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }
}
