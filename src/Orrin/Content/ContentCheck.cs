using System.Text.RegularExpressions;

namespace Orrin;

/// <summary>Loads every template, scene, material, clip and settings file of the current content as the program would, and reports
/// references to things that don't exist.</summary>
public static partial class ContentCheck
{
    /// <summary>Reports the address, the line and what is wrong there.</summary>
    public static void Run(Action<string, int, string> report)
    {
        TemplateReader.ProblemFound += report;
        foreach (var entry in Assets.Catalog.Assets)
            try
            {
                if (entry.Kind == AssetKind.Scene)
                    TemplateReader.Read(TemplateReader.Parse(Bundles.Read(entry)), entry.Address,
                        new Scene(entry.Name) { IsAsleep = true });
                else if (entry.Kind is AssetKind.Template or AssetKind.Material or AssetKind.Clips or AssetKind.Data or AssetKind.Atlas)
                    AssetCache.Get(entry.Address, typeof(object), null);
            }
            catch (Exception e)
            {
                var line = Line().Match(e.Message);
                report(entry.Address, line.Success ? int.Parse(line.Groups[1].Value) : 1, e.Message[(line.Index + line.Length)..]);
            }
        TemplateReader.ProblemFound -= report;
    }

    [GeneratedRegex(@"\((\d+)\): ")]
    private static partial Regex Line();
}
