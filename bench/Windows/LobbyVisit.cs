using Orrin.Lua;

namespace Vellaro.Bench;

/// <summary>A visit to the lobby as players make it: from one page to the next, scrolling, with windows over them that show something else
/// than last time, while the guide explains what is new. So everything is judged after something else has been there.</summary>
internal static class LobbyVisit
{
    private const int StepsToScroll = 20;

    /// <summary>The guide waits until a page or window has come to rest.</summary>
    private const int StepsToSpeak = 180, StepsToFinish = 20;

    private static int _visits;

    /// <summary>How many objects there were after each visit since the lobby was opened, by path.</summary>
    private static readonly List<Dictionary<string, int>> Counts = [];
    private static string _language = "";

    /// <summary>`shown` gets each page, and what the guide says there and in windows, with its name.</summary>
    public static void Take(LuaTable walk, LuaTable visit, string[] names, string where, Action<SceneObject, string> shown)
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
            Show(page);
            Listen(visit, page, shown);
            visit.CallStaticAction("Scroll", true);
            GameLoop.Steps(StepsToScroll);
            Show(page + ", scrolled");
            // Each visit opens the windows over other pages.
            foreach (var window in windows.Where((_, i) => (i + _visits) % pages.Length == place))
                Opening.Once(walk, window, $"{where} over {page}", isOther: true, whileOpen: () => Listen(visit, window, shown));
            visit.CallStaticAction("Scroll", false);

            void Show(string name)
            {
                if (names.Contains(page))
                    shown(walk.CallStaticFunc<SceneObject>("Window")!, name);
            }
        }
        visit.CallStaticAction("Teach", false);
        walk.CallStaticAction("Open", "home", false);
        Opening.ComeToRest();
        CountLeftovers(where);
    }

    /// <summary>Hears all that the guide has to say here.</summary>
    private static void Listen(LuaTable visit, string place, Action<SceneObject, string> shown)
    {
        SceneObject? Guide() => visit.CallStaticFunc<SceneObject>("Guide");
        int Left() => visit.CallStaticFunc<int>("Lessons");
        // Some lessons wait for an occasion.
        for (var (left, before) = (Left(), int.MaxValue); left > 0 && left < before; (left, before) = (Left(), left))
        {
            GameLoop.StepUntil(() => Guide() != null, StepsToSpeak / (double)Time.StepsPerSecond);
            GameLoop.Steps(StepsToFinish);
            if (Guide() is { } guide)
                shown(guide, $"{place}, lesson {left}");
            visit.CallStaticAction("GoOn");
            GameLoop.Steps(StepsToFinish);
        }
    }

    /// <summary>Whatever there is more of after each visit is left over. Three visits tell, as the first one opens much for the first
    /// time.</summary>
    private static void CountLeftovers(string where)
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
}
