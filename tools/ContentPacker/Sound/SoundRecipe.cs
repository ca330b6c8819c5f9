using System.Xml.Linq;

namespace Vellaro.ContentPacker;

/// <summary>A sound as written in a ".sound" file.</summary>
// `<tone>` and `<noise>` play once, `<notes beat="0.25" play="C4 E4 G4">` uses the tones inside it as an instrument. `<sound
// loop="true">` makes music that loops without a seam. `level` is the perceived loudness, whatever the sound is made of: about -24
// for constant sounds, -15 for rare and grand ones.
internal static class SoundRecipe
{
    /// <summary>Increased with every change to the synthesis, as sounds are cached between runs.</summary>
    public const string Version = "7";

    public static byte[] Play(XElement root)
    {
        double Value(string name, double otherwise) => (string?)root.Attribute(name) is { } text ? Curve.Number(text) : otherwise;
        var loops = (bool?)root.Attribute("loop") ?? false;
        var stereo = (bool?)root.Attribute("stereo") ?? loops;
        var mix = new Mix(Value("seconds", 1), loops);
        Play(root, mix);
        if (Value("room", 0) is > 0 and var part)
            mix.AddRoom(part, Value("echo", 1.2));
        return mix.Pack(Value("level", -18), stereo);
    }

    private static void Play(XElement parent, Mix mix)
    {
        foreach (var e in parent.Elements())
            switch (e.Name.LocalName)
            {
                case "tone" or "noise":
                    new Voice(e).Play(mix, 0);
                    break;
                case "notes":
                    PlayNotes(e, mix);
                    break;
                default:
                    throw new FormatException($"a sound has no '{e.Name}'");
            }
    }

    private static void PlayNotes(XElement e, Mix mix)
    {
        string Text(string name, string otherwise) => (string?)e.Attribute(name) ?? otherwise;
        var (beat, at, volume) = (Curve.Number(Text("beat", "0.25")), Curve.Number(Text("at", "0")), Curve.Number(Text("volume", "1")));
        var shift = Math.Pow(2, Curve.Number(Text("shift", "0")) / 12);
        var hold = Curve.Number(Text("hold", "0"));
        var play = Text("play", "");
        var beats = Notes.Beats(play);
        var voices = e.Elements().Select(v => new Voice(v)).ToArray();
        for (var round = 0; round < Curve.Number(Text("times", "1")); round++)
            foreach (var (start, length, hertz, loud) in Notes.Read(play))
                foreach (var voice in voices)
                    voice.Play(mix, at + (round * beats + start) * beat, hertz * shift, length * beat * hold, loud * volume);
    }
}
