using System.Reflection;
using Vellaro.Match3;
using Vellaro.Tests.Data;

namespace Vellaro.Tests;

/// <summary>Everything that code and tables name must exist in the packed content.</summary>
public sealed class ContentTests
{
    public ContentTests() => Assets.Open(ContentFolder.Find());

    private static IEnumerable<string> Constants(Type holder) => holder.GetFields(BindingFlags.Public | BindingFlags.Static)
        .Where(f => f.FieldType == typeof(string)).Select(f => (string)f.GetValue(null)!);

    private static void AllExist(IEnumerable<string> names, params AssetKind[] kinds)
    {
        var there = Assets.Catalog.Assets.Where(e => kinds.Contains(e.Kind)).Select(e => e.Name).ToHashSet();
        Assert.Equal("", string.Join(" ", names.Distinct().Where(n => !there.Contains(n))));
    }

    [Fact]
    public void Every_sound_that_is_played_has_its_recipe() =>
        AllExist(Constants(typeof(Defines.Audio)).Intersect(NamedSounds.All()).Where(n => n != Defines.Audio.Emote_Sound), AssetKind.Sound);

    [Fact]
    public void Every_piece_and_cover_has_its_template() =>
        AllExist(Constants(typeof(Defines.NameVal)).Where(n => n.StartsWith("Item") || n.StartsWith("Cover") && n != Defines.NameVal.CoverPotion),
            AssetKind.Template);

    [Fact]
    public void Every_row_of_the_tables_has_its_pictures()
    {
        using var lua = TestScripts.NewMachine();
        var names = lua.DoString("""
            local names = {}
            for _, table in ipairs { "card", "prop", "id", "expression", "avata", "sticker", "skin", "gift" } do
                for _, row in ipairs(require("Game/Config/" .. table .. "_config")) do
                    for _, column in ipairs { "icon", "icon_lock", "person", "skill_icon", "click", "avataIcon", "skin_icon", "skin_portrait", "bkg", "title" } do
                        if (row[column] or "") ~= "" then
                            names[#names + 1] = row[column]
                        end
                    end
                end
            end
            return table.concat(names, ";")
            """);
        AllExist(((string)names[0]!).Split(';'), AssetKind.Sprite);
    }

    [Fact]
    public void Every_skill_has_a_demo_that_can_be_played()
    {
        using var lua = TestScripts.NewMachine();
        var faults = lua.DoString("""
            local demos, faults = require("Game/UI/Cards/demos"), {}
            local lines = { hit = "^[%d, ]+$", lift = "^[%d, ]+$", push = "^[1-4]$", swap = "^%d+%-%d+$", paint = "^[brgypo] [%d, ]+$", put = "^%a+ [%d, ]+$" }
            for _, card in ipairs(require("Game/Config/card_config")) do
                local demo = demos[card.id] or { "" }
                local isRight = #demo > 1 and demo[1]:match("^[brgypo]+$") and #demo[1] == 16
                for i = 2, #demo do
                    local verb, rest = demo[i]:match("^(%a+) (.+)$")
                    isRight = isRight and lines[verb] and rest:match(lines[verb])
                    for cell in rest:gmatch("%d+") do
                        isRight = isRight and tonumber(cell) >= 1 and tonumber(cell) <= 16
                    end
                end
                faults[#faults + 1] = not isRight and card.name or nil
            end
            return table.concat(faults, ", ")
            """);
        Assert.Equal("", faults[0]);
    }
}
