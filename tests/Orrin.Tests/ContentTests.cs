/*
 * Checks how packed content is loaded, copied, activated and replaced while in use. TestContent
 * turns a few texts into a bundle with its catalog in a temporary folder and opens it through
 * Assets; the tests then load by address or label and make copies with Templates. Probe and Bag
 * are components that the templates fill from their attributes, and ShakeSettings is a data asset.
 * Probe.Calls is shared by all tests, so the constructor empties it before each one.
 */
using System.Text;

namespace Orrin.Tests;

public sealed class Probe : Component
{
    /// <summary>
    /// Static, because copies are made by the engine and a test has no other place to see the order
    /// of their calls across objects.
    /// </summary>
    public static readonly List<string> Calls = [];
    public SceneObject? Friend;
    public Probe[] Others = [];
    public List<EngineObject?> Things = [];
    public List<SpriteRenderer> Pictures = [];
    [Field] private int _power = 1;
    [Field] private ProbeRow _row = new();
    public Dictionary<string, int> Own = [];

    public int Power => _power;
    public ProbeRow Row => _row;

    protected override void OnCreated() => Calls.Add("created " + Name);
    protected override void OnEnabled() => Calls.Add("enabled " + Name);
}

[Serializable]
public sealed class ProbeRow
{
    public string Word = "";
    public SceneObject? At;
    public Ease[] Eases = [];
}

public sealed class Bag : Component, IOpenFields
{
    [Field] private List<BagEntry> _entries = [];

    /// <summary>
    /// Single throws when a name is absent or was set twice, so a field that was read more than
    /// once fails the test too.
    /// </summary>
    public object? this[string name] => _entries.Single(e => e.Name == name).Value;

    /// <summary>
    /// The value is read at once and kept with the type that the reader chose; the raw text is not
    /// used.
    /// </summary>
    public void SetOpenField(string name, string text, Func<object?> read) => _entries.Add(new BagEntry { Name = name, Value = read() });
}

[Serializable]
public sealed class BagEntry
{
    public string Name = "";
    public object? Value;
}

public sealed class ShakeSettings : DataAsset
{
    public float Magnitude = 1f;
}

/// <summary>Packed content made of a few texts.</summary>
internal static class TestContent
{
    public static void Use(string folder, params (string Address, AssetKind Kind, string Text, string Label)[] assets)
    {
        Write(folder, assets);
        Assets.Open(folder);
    }

    public static void Write(string folder, params (string Address, AssetKind Kind, string Text, string Label)[] assets)
    {
        var bytes = new MemoryStream();
        var entries = new List<AssetEntry>();
        foreach (var (address, kind, text, label) in assets)
        {
            var data = Encoding.UTF8.GetBytes(text);
            // The stream's length before the write is where this asset starts. With "in front" and
            // then "beep", the second entry gets offset 8 and length 4, counted in bytes and not
            // in characters.
            entries.Add(new AssetEntry(address, address, kind, [label], 0, bytes.Length, data.Length, text));
            bytes.Write(data);
        }
        // The name depends on the texts alone, so changed texts go to a new file and the former
        // bundle stays in the folder beside it.
        var file = $"{ContentCatalog.HashOf(string.Concat(assets.Select(a => a.Text)))}.bundle";
        File.WriteAllBytes(Path.Combine(folder, file), bytes.ToArray());
        var catalog = new ContentCatalog([new BundleFile(file, "", bytes.Length)], [.. entries]);
        File.WriteAllText(Path.Combine(folder, ContentCatalog.FileName), catalog.ToText());
        // Written last, so that whoever waits for another hash finds the bundle and the catalog
        // already in place.
        File.WriteAllText(Path.Combine(folder, "catalog.hash"), ContentCatalog.HashOf(catalog.ToText()));
    }
}

public sealed class ContentTests : IDisposable
{
    /// <summary>
    /// Changed_content_updates_objects_that_already_use_it edits this text by replacing "7" and the
    /// two closing tags, so both must occur exactly once.
    /// </summary>
    private const string Lamp = """<object><object name="bulb" at="0 2"><SpriteRenderer SortingOrder="7"/></object></object>""";
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public ContentTests() => Probe.Calls.Clear();
    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void A_template_is_copied_whole_with_its_references_pointing_into_the_copy()
    {
        // Paths start at the object that holds the component: "." is that object, "/" the root,
        // ";" parts a list and ":" picks a component. A path may also lead into a nested template,
        // and an address such as Toys/Lamp.prefab names the asset itself.
        TestContent.Use(_folder, ("words.txt", AssetKind.Text, "", ""), ("Toys/Lamp.prefab", AssetKind.Template, Lamp, "Toys"), ("Toys/Room.prefab", AssetKind.Template, """
            <object scale="2">
              <Probe power="5" friend="shelf/box" others="shelf/box;/" things=".;lamp/bulb:SpriteRenderer" pictures="lamp/bulb">
                <row word="hi" at="." eases="Linear;OutBack"/>
              </Probe>
              <object name="shelf"><object name="box"><Probe friend="Toys/Lamp.prefab"/></object></object>
              <template of="Toys/Lamp.prefab" name="lamp"><object path="bulb" at="1 3"><SpriteRenderer Color="#ff0000"/></object></template>
              <object name="off" active="false"><Probe/></object>
              <Bag light="lamp/bulb:SpriteRenderer" box="shelf/box" n="3" part="0.5" on="true" word="'3'" text="words.txt"/>
            </object>
            """, "Toys"));
        var room = Assets.Load<SceneObject>("Toys/Room.prefab")!;
        // Loading builds the template without running OnCreated or OnEnabled; only copies come to
        // life.
        Assert.Empty(Probe.Calls);

        var copies = Enumerable.Range(0, 60).Select(_ => Templates.Instantiate(room)).ToArray();
        // A parent is created and enabled before its children are created. The name comes from the
        // address without folder and ending, plus "(Clone)".
        Assert.Equal(["created Room(Clone)", "enabled Room(Clone)", "created box", "enabled box"], Probe.Calls.Take(4));
        // The first and the last of 60 copies are compared with the same values, so repeated
        // copying must not alter the template.
        foreach (var copy in new[] { copies[0], copies[^1] })
        {
            var probe = copy.GetComponent<Probe>()!;
            var bulb = copy.Find("lamp/bulb")!;
            Assert.Equal((5, "hi"), (probe.Power, probe.Row.Word));
            Assert.Equal([Ease.Linear, Ease.OutBack], probe.Row.Eases);
            Assert.Same(copy, probe.Row.At);
            Assert.Same(copy.Find("shelf/box"), probe.Friend);
            Assert.Equal([probe.Friend!.GetComponent<Probe>()!, probe], probe.Others);
            Assert.Same(bulb.GetComponent<SpriteRenderer>(), probe.Pictures.Single());
            Assert.Equal([copy, probe.Pictures[0]], probe.Things);
            // The order 7 comes from the lamp and the colour from the room, so an override changes
            // only the fields it names.
            Assert.Equal((7, Color.Parse("#ff0000")), (probe.Pictures[0].SortingOrder, probe.Pictures[0].Color));
            // The room moves the bulb from 0 2 to 1 3, and the room's scale of 2 makes that 2 6 in
            // the world.
            Assert.Equal(new Vector3(2f, 6f, 0f), bulb.Transform.Position);
            // A reference to an asset is shared by the copies, unlike one to an object inside the
            // template.
            Assert.Same(Assets.Load<SceneObject>("Toys/Lamp.prefab"), probe.Friend.GetComponent<Probe>()!.Friend);
            Assert.False(copy.Find("off")!.ActiveInHierarchy);
            var bag = copy.GetComponent<Bag>()!;
            Assert.Same(probe.Pictures[0], bag["light"]);
            Assert.Same(probe.Friend, bag["box"]);
            Assert.Same(Assets.Load<TextAsset>("words.txt"), bag["text"]);
            // Open fields have no declared type, so the text decides: 3 is an int, 0.5 a float,
            // true a bool, and quotes keep '3' a string. The values are compared as objects, so a
            // 3 read as a float would fail.
            Assert.Equal([3, 0.5f, true, "3"], new[] { bag["n"], bag["part"], bag["on"], bag["word"] });
        }
        Assert.NotSame(copies[0].GetComponent<Probe>()!.Row, copies[1].GetComponent<Probe>()!.Row);
        Assert.NotSame(copies[0].GetComponent<Probe>()!.Own, copies[1].GetComponent<Probe>()!.Own);

        // Copying a component copies its whole object, and the references of the copy must point
        // into the new copy, not into copies[0].
        var again = Templates.Instantiate(copies[0].GetComponent<Probe>()!, copies[1].Transform);
        Assert.Same(again.Object.Find("shelf/box"), again.Friend);
        Assert.Equal("Room(Clone)(Clone)", again.Name);
    }

    [Fact]
    public void Interface_rectangles_take_short_forms()
    {
        TestContent.Use(_folder, ("View.prefab", AssetKind.Template, """
            <object ui="true" size="1000 500">
              <object name="bar" anchor="fill-top" size="0 80"/><object name="box" anchor="fill" margins="10 20 30 40"/>
              <object name="ok" anchor="bottom-right" at="-5 5" size="200 100"/>
            </object>
            """, ""));
        // The view reaches from -500 to 500 and from -250 to 250. Margins go left, bottom, right,
        // top: 10 and 30 leave 960 centred at -10, and 20 and 40 leave 440 centred at -10. The
        // button's centre is 500 - 5 - 100 = 395 across and -250 + 5 + 50 = -195 up.
        var view = Templates.Instantiate(Assets.Load<SceneObject>("View.prefab")!);
        (string Name, Vector2 Size, Vector3 Center)[] expected =
            [("bar", new(1000f, 80f), new(0f, 210f, 0f)), ("box", new(960f, 440f), new(-10f, -10f, 0f)), ("ok", new(200f, 100f), new(395f, -195f, 0f))];
        foreach (var (name, size, center) in expected)
            Assert.Equal((size, center), (view.Find(name)!.Rect!.Size, view.Find(name)!.Rect!.Center));
    }

    [Fact]
    public void Loading_a_label_keeps_the_order_and_skips_broken_assets()
    {
        TestContent.Use(_folder, ("a.json", AssetKind.Text, "{}", "L"), ("b.json", AssetKind.Text, "[]", "L"), ("c.prefab", AssetKind.Template, "<object", "L"));
        // The address a.json also carries the label L, yet its text may come only once. The
        // cut-off template has the label too and is left out without failing the whole load.
        var handle = Assets.LoadAllAsync<TextAsset>("L", "a.json");
        Assert.False(handle.IsDone);
        GameLoop.Step();
        Assert.Equal((LoadStatus.Succeeded, 1f), (handle.Status, handle.Progress));
        Assert.Equal(["{}", "[]"], handle.Result!.Select(t => t.Text));
        handle.Release();
        // A second release must do no harm, as owners may both clean up.
        handle.Release();
        Assert.False(handle.IsValid);

        var missing = Assets.LoadAsync<TextAsset>("none.json");
        var heard = 0;
        missing.Completed += h => heard += h.Result == null ? 1 : 0;
        // Completes the load without a game step, and Completed must have been raised exactly once
        // by then, with a null result.
        missing.WaitForCompletion();
        Assert.Equal((LoadStatus.Failed, 1), (missing.Status, heard));
        Assert.NotEqual("", missing.Error);
    }

    [Fact]
    public void A_scene_is_inactive_until_activated_and_then_replaces_the_others()
    {
        TestContent.Use(_folder, ("Hall.orrin", AssetKind.Scene, """
            <scene><object name="a"><Probe friend="b/c"/></object><object name="b"><object name="c"/></object></scene>
            """, ""));
        var old = new SceneObject("old");
        // With activates: false the handle is done once the objects are built, but their calls
        // wait for Activate, which also removes the scene that holds "old".
        var handle = Assets.LoadSceneAsync("Hall.orrin", activates: false);
        GameLoop.Step();
        Assert.True(handle.IsDone);
        Assert.Empty(Probe.Calls);
        handle.Activate();
        Assert.Equal(["created a", "enabled a"], Probe.Calls);
        Assert.False(old.Exists);
        Assert.Equal("Hall", Scenes.Active.Name);
        // "b/c" is not below "a", so in a scene a path may also start at another root object.
        Assert.Equal("c", Scenes.FindObject<Probe>()!.Friend!.Name);
    }

    [Fact]
    public void Changed_content_updates_objects_that_already_use_it()
    {
        (string, AssetKind, string, string)[] Content(string order, string word, string magnitude) =>
        [
            ("Lamp.prefab", AssetKind.Template, Lamp.Replace("7", order).Replace("</object></object>", $"</object><object name=\"{word}\"/></object>"), ""), ("words.txt", AssetKind.Text, word, ""),
            ("Shake.asset", AssetKind.Data, $"<ShakeSettings magnitude=\"{magnitude}\"/>", ""),
        ];
        TestContent.Use(_folder, Content("7", "old", "2"));
        Assets.Open(_folder, watch: true);
        var template = Assets.Load<SceneObject>("Lamp.prefab")!;
        var copy = Templates.Instantiate(template);
        var moved = copy.Find("bulb")!.Transform;
        // A place set by the game and not by the template; the update must leave it as it is.
        moved.LocalPosition = new Vector3(9f, 9f, 0f);
        var (words, shake) = (Assets.Load<TextAsset>("words.txt")!, Assets.Load<ShakeSettings>("Shake.asset")!);
        Assert.Equal(2f, shake.Magnitude);
        var changed = new List<string>();
        string[] parts = [];
        // Copies the template inside the event, which shows that the template has its new parts
        // before listeners are told.
        void Note(IReadOnlyList<string> addresses)
        {
            changed.AddRange(addresses);
            parts = [.. Templates.Instantiate(template).Transform.Children.Select(part => part.Object.Name)];
        }
        Assets.Changed += Note;
        TestContent.Write(_folder, Content("8", "new", "3"));
        GameLoop.Steps(60);
        // The event is static and would otherwise keep calling Note in later tests.
        Assets.Changed -= Note;

        Assert.Equal(["Lamp.prefab", "words.txt", "Shake.asset"], changed);
        Assert.Equal(["bulb", "new"], parts);
        // Both variables were loaded before the change, so the assets are updated in place and not
        // replaced by new objects.
        Assert.Equal(("new", 3f), (words.Text, shake.Magnitude));
        Assert.Equal(8, copy.Find("bulb")!.GetComponent<SpriteRenderer>()!.SortingOrder);
        Assert.Equal(new Vector3(9f, 9f, 0f), moved.LocalPosition);
        Assert.Equal(8, Templates.Instantiate(template).Find("bulb")!.GetComponent<SpriteRenderer>()!.SortingOrder);
    }

    [Fact]
    public void Sounds_play_on_after_new_content_took_the_place_of_their_files()
    {
        TestContent.Use(_folder, ("beep.wav", AssetKind.Sound, "beep", ""));
        var beep = Assets.Load<AudioClip>("beep.wav")!;
        var old = Directory.GetFiles(_folder, "*.bundle").Single();
        // The new texts give the bundle another name and move the sound from offset 0 to 8. With
        // the old file deleted, the clip loaded earlier can only be read from its new place.
        TestContent.Use(_folder, ("a.json", AssetKind.Text, "in front", ""), ("beep.wav", AssetKind.Sound, "beep", ""));
        File.Delete(old);
        Assert.Equal("beep", Encoding.UTF8.GetString(beep.Read()));
    }

    [Fact]
    public void Watching_content_does_not_keep_destroyed_copies_in_memory()
    {
        TestContent.Use(_folder, ("Lamp.prefab", AssetKind.Template, Lamp, ""));
        Assets.Open(_folder, watch: true);
        var template = Assets.Load<SceneObject>("Lamp.prefab")!;
        void Use(int steps)
        {
            for (var step = 0; step < steps; step++)
            {
                for (var i = 0; i < 1000; i++)
                    EngineObject.DestroyNow(Templates.Instantiate(template));
                // Until then, the engine remembers what it has to start.
                GameLoop.Step();
            }
        }
        // A first round fills whatever is built once and kept, so that it does not count as
        // growth.
        Use(1);
        var before = GC.GetTotalMemory(forceFullCollection: true);
        Use(30);
        // 30 rounds make 30000 copies, so 200000 bytes allow under 7 for each, less than the
        // smallest object takes. Memory may shrink by any amount.
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 200_000);
        // Assets outlives the test, so it is opened once more without watching before Dispose
        // deletes the folder.
        Assets.Open(_folder);
    }
}
