using Vellaro.Server.Battle;
using Vellaro.Server.Content;
using Vellaro.Server.Hall;

namespace Server.Tests;

/// <summary>Numbers that stand in a text as well as in a table or in the server's rules.</summary>
public sealed class FigureTests
{
    private static readonly GameTables Tables = new(ContentFolder.Find());

    private static readonly Dictionary<string, Func<int[]>> Figures = new()
    {
        ["album.spares"] = () => [Album.Goal],
        ["guide.onfire.reward.doc"] = () => [Tables.Constants.Number("winsForFire")],
        ["guide.tip.60"] = () => [FirstOf(Paths.Road).Number("need")],
        ["home.alone.doc"] = () => [BattleCourse.MovesAlone, Tables.Rows("kind_config").Get(BattleMode.Alone).Numbers("stars").Length],
        ["icon_404"] = () => [Rule(404).Number("seconds")],
        ["icon_410"] = () => [Rule(410).Number("rounds"), Rule(410).Number("moves")],
        ["icon_412"] = () => [Rule(412).Number("rounds")],
        ["icon_439"] = () => [Rule(439).Number("moves")],
        ["item.2"] = () => [Item(2).Number("param")],
        ["item.3"] = () => [Item(3).Number("param")],
        ["looks.copies"] = () => [Tables.Constants.Number("cardsForLook")],
        ["news.cast"] = () => [Tables.Cards.Values.Count(card => card.IsPlayable)],
        ["open.first"] = () => [FirstOf(Paths.Road).Number("need")],
        ["videos.doc"] = () => [Paths.Steps(Tables, Paths.Videos).Count()],
    };

    public static TheoryData<string> Texts => [.. Figures.Keys];

    [Theory]
    [MemberData(nameof(Texts))]
    public void Texts_and_tables_name_the_same_numbers(string text)
    {
        var real = Figures[text]();
        Assert.Equal((Said.Text(text), string.Join(' ', real)), (Said.Text(text), string.Join(' ', Said.Numbers(text).Take(real.Length))));
    }

    /// <summary>"Use a skill 3 times": each task has a text of its own for how often it must be done.</summary>
    [Fact]
    public void Every_task_of_the_ladder_has_its_text()
    {
        var tasks = Points.Tasks(Tables.Rows("event_config").Get(EventId.Ladder)).ToArray();
        Assert.NotEmpty(tasks);
        Assert.All(tasks, task => Assert.NotEmpty(Said.Text($"specialevent.task.{task.Type}.{task.Often}")));
    }

    private static Row FirstOf(string path) => Paths.Steps(Tables, path).First();
    private static Row Rule(int id) => Tables.Rows("rule_config").Get(id);
    private static Row Item(int id) => Tables.Rows("id_config").Get(id);
}
