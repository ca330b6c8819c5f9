using System.Text.RegularExpressions;
using Vellaro.Match3.Managers;
using ZEPHEngine.Lua;

namespace Vellaro.ContentPacker;

/// Reads the designers' tables as the game does at start-up.
internal static partial class TableCheck
{
    private const string Tables = "Scripts/Game/Config/";

    public static void Run(List<Made> made, Problems problems)
    {
        var tables = made.Where(m => m.File.StartsWith(Tables)).ToArray();
        if (tables.Length == 0)
            return;
        var lua = LuaEnvManager.CreateInstance();
        try
        {
            foreach (var table in tables.Where(t => !t.File.AsSpan(Tables.Length).Contains('/')))
                Try(() => lua.Env!.DoString("require('ZEPHLua/Managers/ConfigManager').GetInstance():GetConfig('"
                    + Path.GetFileNameWithoutExtension(table.File) + "')"));
            Try(ConfigResourceLoader.Instance.ReadConfigs);
        }
        finally
        {
            LuaEnvManager.DestroyInstance();
        }

        void Try(Action read)
        {
            try
            {
                read();
            }
            catch (Exception e)
            {
                var table = tables.FirstOrDefault(t => e.Message.Contains(Path.GetFileNameWithoutExtension(t.File)));
                problems.Add(table?.File ?? Tables, table == null ? 1 : LineOf(table, e.Message), e.Message);
            }
        }
    }

    /// The line named in the script's own error, or that of the row whose key it names.
    private static int LineOf(Made table, string message)
    {
        if (Place().Match(message) is { Success: true } place)
            return int.Parse(place.Groups[1].Value);
        if (Row().Match(message) is not { Success: true } row)
            return 1;
        var code = System.Text.Encoding.UTF8.GetString(table.Bytes);
        var at = Regex.Match(code, $@"^\s[^\n]*?\b{row.Groups[1].Value}\b", RegexOptions.Multiline);
        return at.Success ? code.AsSpan(0, at.Index + at.Length).Count('\n') + 1 : 1;
    }

    [GeneratedRegex(@"_config\.\w+:(\d+):")]
    private static partial Regex Place();

    [GeneratedRegex(@"row (\d+)")]
    private static partial Regex Row();
}
