using Orrin.Lua;

namespace Vellaro.Bench;

/// A visit to the lobby as players make it: from one page to the next, scrolling, with windows over them that show something else
/// than last time, while the guide explains what is new. So everything is judged after something else has been there.
internal static class LobbyVisit
{
    private const int StepsToTurn = 20;

    /// The guide waits until a page or window has come to rest.
    private const int StepsToSpeak = 90, StepsToFinish = 20;

    private static int _visits;

    /// How many objects there were after each visit since the lobby was opened, by path.
    private static readonly List<Dictionary<string, int>> Counts = [];
    private static string _language = "";

    public static void Take(LuaTable walk, LuaTable visit, string[] names, string where)
    {
        var pages = visit.CallStaticFunc<string>("Pages")!.Split(' ');
        var windows = names.Except(pages).ToArray();
        _visits++;
        visit.CallStaticAction("Teach", true);
        for (var place = 0; place < pages.Length; place++)
        {
            var page = pages[place];
            Opening.At = $"{page} ({where}, after others)";
            walk.CallStaticAction("Open", page, false);
            Opening.ComeToRest();
            if (names.Contains(page))
                ShownTexts.Check(walk.CallStaticFunc<SceneObject>("Window")!, page, $"{where}, after others");
            Listen(visit, page, where);
            visit.CallStaticAction("Scroll");
            GameLoop.Steps(StepsToTurn);
            if (names.Contains(page))
                ShownTexts.Check(walk.CallStaticFunc<SceneObject>("Window")!, page, $"{where}, scrolled");
            // Each visit opens the windows over other pages.
            for (var i = 0; i < windows.Length; i++)
                if ((i + _visits) % pages.Length == place)
                    Opening.Once(walk, windows[i], $"{where} over {page}", isOther: true, whileOpen: () => Listen(visit, windows[i], where));
        }
        visit.CallStaticAction("Teach", false);
        walk.CallStaticAction("Open", "home", false);
        Opening.ComeToRest();
        Count(where);
    }

    /// Whatever there is more of after each visit is left over. The first one opens much for the first time.
    private static void Count(string where)
    {
        if (_language != Locales.Selected)
            Counts.Clear();
        _language = Locales.Selected;
        Counts.Add(Opening.CountObjects());
        if (Counts is [var first, var second, var third])
            foreach (var (path, count) in third)
                if (count > second.GetValueOrDefault(path) && second.GetValueOrDefault(path) > first.GetValueOrDefault(path))
                    Opening.Leftovers.Add($"{path} stays after each visit ({where})");
    }

    /// Hears all that the guide has to say here.
    private static void Listen(LuaTable visit, string place, string where)
    {
        SceneObject? Guide() => visit.CallStaticFunc<SceneObject>("Guide");
        while (visit.CallStaticFunc<bool>("HasLesson") && GameLoop.StepUntil(() => Guide() != null, StepsToSpeak / (double)Time.StepsPerSecond))
        {
            GameLoop.Steps(StepsToFinish);
            if (Guide() is { } guide)
                ShownTexts.Check(guide, $"the guide in {place}", where);
            visit.CallStaticAction("GoOn");
            GameLoop.Steps(StepsToFinish);
        }
    }
}
