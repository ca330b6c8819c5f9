using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.Data;

/// <summary>The designers' tables as they ship, read the way the lobby reads them.</summary>
public sealed class ConfigTests : IDisposable
{
    private readonly ConfigResourceLoader _tables = new();

    public ConfigTests()
    {
        TestContent.Open();
        TestScripts.Start();
        _tables.ReadConfigs();
    }

    public void Dispose() => LuaEnvManager.DestroyInstance();

    [Fact]
    public void Every_character_can_be_shown_named_and_taken_into_battle()
    {
        Assert.NotEmpty(_tables.CardConfigs!);
        foreach (var card in _tables.CardConfigs!)
        {
            var look = _tables.GetSkinConfig(100000 + 100 * card.id);
            Assert.Equal((card.id, SkinType.None), (look?.card_id, look!.e_skin_type));
            Assert.False(string.IsNullOrEmpty(look.prefab_name));
            Assert.Equal(card.name, _tables.GetIdConfig(card.id)?.name);
            Assert.InRange(card.charge, 3, 20);
        }
        Assert.All(_tables.CardConfigs.Where(card => card.release == 1),
            card => Assert.True(Assets.Exists($"BattleRoles/Role_{_tables.GetSkinConfig(100000 + 100 * card.id)!.prefab_name}.prefab"), card.name));
    }

    [Fact]
    public void Whatever_a_table_gives_away_is_in_the_catalogue()
    {
        var prizes = _tables.SpinConfigs!.SelectMany(wheel => _tables.GetSpinRewards(wheel.outsideRewards!)).Select(prize => prize.id)
            .Concat(_tables.StickersAwardConfigs!.SelectMany(book => Ids(book.pageawd!).Concat(Ids(book.awards!))))
            .Concat(_tables.PropConfigs!.Select(perk => perk.id))
            .Concat(_tables.StickerConfigs!.Select(sticker => sticker.id))
            .Concat(_tables.ExpressionConfigs!.Select(emote => emote.id));
        Assert.DoesNotContain(prizes, id => _tables.GetIdConfig(id) == null);

        foreach (var item in _tables.IdConfigs!.Where(item => item.goods_id > 0))
            Assert.Equal(item.card_id, _tables.GetSkinConfig(item.goods_id)?.card_id);
        Assert.All(_tables.SpinConfigs!, wheel => Assert.Equal(12, _tables.GetSpinRewards(wheel.outsideRewards!).Count));

        static IEnumerable<int> Ids(string prizes) => prizes.Split('|', ';').Select(prize => int.Parse(prize.Split(',')[0]));
    }

    [Fact]
    public void Sticker_books_and_their_pages_keep_their_prizes_apart()
    {
        foreach (var book in _tables.StickersAwardConfigs!)
        {
            Assert.Equal(book.complete, _tables.GetBookPrize(book.belong)!.Count);
            for (var page = 1; page <= book.pages; page++)
                Assert.Equal(4, _tables.GetBookPrize(book.belong * 10 + page)!.Count);
        }
    }

    [Fact]
    public void Everything_has_an_English_name()
    {
        var keys = _tables.IdConfigs!.Select(item => item.localizeKey)
            .Concat(_tables.SkinConfigs!.Select(skin => skin.name_id))
            .Concat(_tables.StickerConfigs!.Select(sticker => sticker.monthslocalizeKey))
            .Concat(_tables.SpinConfigs!.Select(wheel => wheel.Name));
        Assert.DoesNotContain(keys, key => Locales.Text("googleStringTable", key!) == null);
    }

    [Fact]
    public void Every_product_of_the_stores_has_a_price()
    {
        var products = typeof(Vellaro.Match3.Defines.ShopItemId).GetProperties().Where(id => id.Name != "Suffix").Select(id => (string)id.GetValue(null)!);
        Assert.DoesNotContain(products, id => _tables.GetPriceConfig(id) is not { price: > 0 });
        Assert.Equal(3, _tables.Inter_Cup!.Count);
    }

    /// <summary>The scripts' own tables: what they give, sell and ask for.</summary>
    [Fact]
    public void Tables_name_only_what_is_there()
    {
        var faults = (string)LuaEnvManager.GetInstance()!.Env!.DoString("""
            local Manager = require("ZEPHLua/Managers/ConfigManager").GetInstance()
            local faults = {}
            local function check(is, ...)
                if not is then
                    faults[#faults + 1] = table.concat({ ... }, " ")
                end
            end
            local items, goods, products = Manager:GetConfig("id_config"), Manager:GetConfig("goods_config"), {}
            for _, product in ipairs(Manager:GetConfigAsArray("price_config")) do
                products[product.productId] = true
            end
            local function gives(where, text)
                for id, count in (text or ""):gmatch("(%d+),(%d+)") do
                    check(items[tonumber(id)] and tonumber(count) > 0, where, "gives", id, count)
                end
            end

            local needs, steps = {}, {}
            for _, row in ipairs(Manager:GetConfigAsArray("path_config")) do
                check(row.need > (needs[row.path] or 0), row.path, "falls at step", row.step)
                check(row.step == (steps[row.path] or 0) + 1, row.path, "misses the step before", row.step)
                needs[row.path], steps[row.path] = row.need, row.step
                gives(row.path, row.free .. "|" .. row.paid)
            end
            for _, row in ipairs(Manager:GetConfigAsArray("goods_config")) do
                check(row.goods:find("%d") and (row.product == "" or products[row.product]), row.id, "cannot be sold")
                gives(row.id, row.goods)
            end
            for _, row in ipairs(Manager:GetConfigAsArray("gift_config")) do
                for stage in row.stages:gmatch("%d+") do
                    check(goods[tonumber(stage)], row.id, "offers", stage)
                end
                local cups = tonumber(row.trigger_content:match("^1:(%d+)"))
                check(not cups or cups % 2 == 1, row.id, "waits for an even number of trophies")
            end
            for _, row in ipairs(Manager:GetConfigAsArray("event_config")) do
                check(row.path == "" or steps[row.path], row.aid, "has no path", row.path)
                gives(row.aid, row.prizes:gsub("%d+=", "") .. "|" .. row.smallGoods .. "|" .. row.largeGoods)
            end
            for _, rule in ipairs(Manager:GetConfigAsArray("rule_config")) do
                local isOffered = rule.needs == ""
                for _, level in ipairs(Manager:GetConfigAsArray("level_config")) do
                    isOffered = isOffered or rule.needs:gsub("[" .. level.offers .. "]", "") == ""
                end
                check(isOffered, "no level suits the rule", rule.id)
            end
            for _, row in ipairs(Manager:GetConfigAsArray("code_config")) do
                gives(row.code, row.goods)
            end
            for _, row in ipairs(Manager:GetConfigAsArray("spin_config")) do
                check(row.productId == 0 or goods[row.productId], row.Name, "is sold as", row.productId)
            end
            return table.concat(faults, "\n")
            """)[0]!;
        Assert.Equal("", faults);
    }

    [Fact]
    public void Each_box_holds_the_characters_of_its_grade()
    {
        var boxes = _tables.GetRateConfigs()!.ToDictionary(box => box.id, box => box.rate!.Select(line => line.cardId));
        foreach (var (box, grade) in new[] { (20045, 0), (20016, 1), (20017, 2), (20018, 3), (20042, 4) })
            Assert.Equal(_tables.CardConfigs!.Where(card => card.grade == grade).Select(card => card.id), boxes[box]);
        Assert.Equal(_tables.CardConfigs!.Select(card => card.id), boxes[20020]);
        Assert.Equal(_tables.StickerConfigs!.Select(sticker => sticker.id), boxes[20025]);
        Assert.DoesNotContain(boxes[20032], perk => _tables.PropConfigs!.Find(row => row.id == perk) is not { price: > 0 });
        Assert.All(_tables.GetRateConfigs()!, box => Assert.InRange(box.rate!.Sum(line => double.Parse(line.rate!.TrimEnd('%'))), 99, 101));
    }

    [Fact]
    public void Errors_in_a_table_name_the_row_and_the_column()
    {
        LuaEnvManager.GetInstance()!.Env!.DoString("""
            package.loaded["Game/Config/broken"] = {{id = 7, type = 1}, {id = 8}}
            """);
        LuaConfigReader.BeginReadConfig();
        var error = Assert.ThrowsAny<Exception>(() => LuaConfigReader.ReadExpressionConfigList("broken"));
        Assert.Contains("broken, row 8", error.Message);
        Assert.Contains("type", error.Message);
        LuaConfigReader.EndReadConfig();
    }
}
