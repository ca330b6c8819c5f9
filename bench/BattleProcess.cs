/*
 * Prepares a process for battles without console logs, with its data in a temporary folder, and
 * reads the character and rule tables. Construct it before calling ReadTables, as the constructor
 * opens the content; disposing saves the preferences and then deletes the folder.
 */
using Vellaro.Match3.Managers;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>A process that only plays battles. Its folder goes with it.</summary>
internal sealed class BattleProcess : IDisposable
{
    /// <summary>
    /// Gives one string such as `element=501 rounds=3,mode=7 rounds=5`, which ReadTables splits at
    /// the commas. Ids from 501 to 599 become elements, and a rule without rounds takes the
    /// default.
    /// </summary>
    private const string Rules = """
        local rules, words = require("Game/Config/rule_config"), {}
        for i, rule in ipairs(rules) do
            words[i] = string.format("%s=%d rounds=%d", rule.id > 500 and rule.id < 600 and "element" or "mode", rule.id, rule.rounds or rules.defaults.rounds)
        end
        return table.concat(words, ",")
        """;

    private readonly string _folder = Directory.CreateTempSubdirectory("vellaro-battles-").FullName;

    public BattleProcess()
    {
        Log.ToConsole = false;
        Folders.Data = _folder;
        Assets.Open(ContentFolder.Find());
    }

    /// <summary>The characters, and the day's rules as words for a practice battle.</summary>
    public static ((int Id, int Energy)[] Cards, string[] Rules) ReadTables()
    {
        using var battle = new ShownBattle(1, "");
        return ([.. ConfigResourceLoader.Instance.CardConfigs!.Where(c => c.release == 1).Select(c => (c.id, c.charge))],
            ((string)LuaEnvManager.GetInstance()!.Env!.DoString(Rules)[0]!).Split(','));
    }

    public void Dispose()
    {
        Preferences.Save();
        Directory.Delete(_folder, true);
    }
}
