using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.Data;

/// The designers' tables as they ship, read the way the lobby reads them.
public sealed class ConfigTests : IDisposable
{
    readonly ConfigResourceLoader _tables = new();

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
        Assert.True(_tables.CardConfigs!.Count >= 12);
        foreach (var card in _tables.CardConfigs)
        {
            var look = _tables.GetSkinConfig(100000 + 100 * card.id);
            Assert.Equal((card.id, SkinType.None), (look?.card_id, look!.e_skin_type));
            Assert.False(string.IsNullOrEmpty(look.prefab_name));
            Assert.Equal(card.name, _tables.GetIdConfig(card.id)?.name);
            Assert.InRange(card.charge, 5, 40);
        }
        Assert.Equal([110, 106], _tables.CardConfigs.Where(card => card.release == 1).Select(card => card.id));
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
            Assert.Equal(12, _tables.GetBookPrize(book.belong)!.Count);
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
        Assert.Equal([1700, 2900, 3800], _tables.Inter_Cup);
    }

    [Fact]
    public void A_row_without_a_number_says_where()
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
