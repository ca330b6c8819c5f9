using System.Globalization;

namespace Vellaro.Preview;

internal sealed record Options
{
    public const string Help = """
        usage: Preview [options] ADDRESS... OUT.png
          ADDRESS          a picture, template or scene; "*" stands for any part
          --zoom 2         pictures larger or smaller than they are
          --play NAME      a state, clip or animation to start with
          --at 0,0.1,0.3   seconds after the start, side by side
          --units 3        how much of the world a still of a template shows
          --on ADDRESS     a picture behind it
          --skill 103      in place of addresses: a character's skill, as its player sees it and as the rival does
          --perk 211       the same with a perk
          --battle WORDS   a practice battle that plays itself, with words such as "mode=409 level=5", or more words for a skill or perk
          --seed 1         the board of that battle
          --size 540x960   the window in which scenes and battles are shown
          --lua CODE       runs first, with the copy or the battle as "it", and the script bound to a copy as "self"
        """;

    public List<string> Addresses { get; } = [];
    public string Output { get; private set; } = "";
    public float Zoom { get; private set; } = 1f;
    public int Skill { get; private set; }
    public int Perk { get; private set; }
    public string? Battle { get; private set; }
    public int Seed { get; private set; } = 1;
    public (int Width, int Height) Size { get; private set; } = (540, 960);

    /// <summary>Whether to show a battle rather than something from the content.</summary>
    public bool IsBattle => Skill + Perk != 0 || Battle != null;
    public string Play { get; private set; } = "";
    public float[] Moments { get; private set; } = [0.5f];
    public float Units { get; private set; } = 2.6f;
    public string Backdrop { get; private set; } = "";
    public string Lua { get; private set; } = "";

    public static Options Parse(string[] args)
    {
        var options = new Options();
        for (var i = 0; i < args.Length; i++)
        {
            string Value() => ++i < args.Length ? args[i] : throw new FormatException($"{args[i - 1]} needs a value");
            switch (args[i])
            {
                case "--zoom":
                    options.Zoom = Number(Value());
                    break;
                case "--skill":
                    options.Skill = (int)Number(Value());
                    break;
                case "--perk":
                    options.Perk = (int)Number(Value());
                    break;
                case "--battle":
                    options.Battle = Value();
                    break;
                case "--seed":
                    options.Seed = (int)Number(Value());
                    break;
                case "--size":
                    options.Size = Value().Split('x') is [var width, var height] ? ((int)Number(width), (int)Number(height))
                        : throw new FormatException("a size looks like 540x960");
                    break;
                case "--play":
                    options.Play = Value();
                    break;
                case "--at":
                    options.Moments = [.. Value().Split(',').Select(Number).Order()];
                    break;
                case "--units":
                    options.Units = Number(Value());
                    break;
                case "--on":
                    options.Backdrop = Value();
                    break;
                case "--lua":
                    options.Lua = Value();
                    break;
                case var other when other.StartsWith("--"):
                    throw new FormatException($"unknown option {other}");
                default:
                    options.Addresses.Add(args[i]);
                    break;
            }
        }
        if (options.Addresses.Count < (options.IsBattle ? 1 : 2))
            throw new FormatException("an address and a file to write are needed");
        options.Output = options.Addresses[^1];
        options.Addresses.RemoveAt(options.Addresses.Count - 1);
        return options;
    }

    private static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var n) ? n : throw new FormatException($"'{text}' is no number");
}
