using System.Linq;
using Game.Models;
using Newtonsoft.Json;
using Varnholt.Tools.EnumExtensions;

namespace Game.Tests.Models;

public sealed class GameValueTests : GameTest
{
    [Theory]
    [InlineData("3-12", 3, 12, true)]
    [InlineData("12", 12, 12, true)]
    [InlineData("-5", 0, 5, false)]
    [InlineData("x", 0, 0, false)]
    [InlineData(null, 0, 0, false)]
    public void A_level_is_named_by_the_numbers_at_both_ends(string? text, int restaurant, int level, bool isComplete)
    {
        Assert.Equal(new LevelId(restaurant, level), LevelId.Parse(text));
        Assert.Equal(isComplete, LevelId.TryParse(text, out var id));
        Assert.Equal(isComplete ? new LevelId(restaurant, level) : default, id);
    }

    [Fact]
    public void Levels_follow_restaurant_after_restaurant()
    {
        Assert.True(new LevelId(2, 1) > new LevelId(1, 99));
        Assert.True(new LevelId(1, 1) <= LevelId.First);
        Assert.Equal(2 | (3 << 16), new LevelId(2, 3).GetHashCode());
    }

    [Fact]
    public void Values_keep_their_stored_form()
    {
        Assert.Equal("\"3-12\"", JsonConvert.SerializeObject(new LevelId(3, 12)));
        Assert.Equal(new LevelId(3, 12), JsonConvert.DeserializeObject<LevelId>("{\"Restaurant\":3,\"Level\":12}"));
        Assert.Throws<JsonReaderException>(() => JsonConvert.DeserializeObject<LevelId>("7"));

        const string price = "{\"currency\":102,\"amount\":5}";
        var amount = new CurrencyAmount("SecondChanceTicket", 5);
        Assert.Equal(price, JsonConvert.SerializeObject(amount));
        Assert.Equal(amount, JsonConvert.DeserializeObject<CurrencyAmount>(price));

        Assert.Equal("{\"level\":-1}", JsonConvert.SerializeObject(RestaurantProgress.Locked));
        Assert.Equal(7, JsonConvert.DeserializeObject<RestaurantProgress>("{\"level\":7}").Level);
    }

    [Theory]
    [InlineData(CurrencyTypeEnum.LivesAmulet, true, BoostTypeEnum.Unknown)]
    [InlineData(CurrencyTypeEnum.SecondChanceTicket, false, BoostTypeEnum.Unknown)]
    [InlineData(CurrencyTypeEnum.IncreasePriceAmulet, true, BoostTypeEnum.IncreasePrice)]
    [InlineData(CurrencyTypeEnum.IncreasePatienceBoost, false, BoostTypeEnum.IncreasePatience)]
    [InlineData(CurrencyTypeEnum.FreezeClientsBoost, false, BoostTypeEnum.FreezeClients)]
    [InlineData(CurrencyTypeEnum.Soft, false, BoostTypeEnum.Unknown)]
    public void A_currency_tells_its_boost(CurrencyTypeEnum currency, bool isAmulet, BoostTypeEnum boost)
    {
        Assert.Equal(isAmulet, CurrencyTypeHelpers.IsAmulet(currency));
        Assert.Equal(boost, CurrencyTypeHelpers.BoostTypeOf(currency));
    }

    [Fact]
    public void Each_boost_can_be_owned() => Assert.Equal(
        EnumTools<BoostTypeEnum>.Values.Except([BoostTypeEnum.Unknown]),
        CurrencyTypeHelpers.CurrenciesOf(CurrencyCategory.ModifierBoosts)
            .Concat(CurrencyTypeHelpers.CurrenciesOf(CurrencyCategory.EventBoosts))
            .Select(CurrencyTypeHelpers.BoostTypeOf));

    [Theory]
    [InlineData("5", 5, 5, 1)]
    [InlineData(" 2-8 ", 2, 8, 1)]
    [InlineData("0,10,5", 0, 10, 5)]
    [InlineData("1-2-3-4", 1, 1, 1)]
    [InlineData("", 1, 1, 1)]
    public void A_range_is_written_short(string text, int min, int max, int step)
    {
        var range = IntRange.Parse(text);
        Assert.Equal((min, max, step), (range.Min, range.Max, range.Step));
    }

    [Fact]
    public void A_roll_keeps_to_the_steps_of_its_range()
    {
        var range = new IntRange(0, 10, 5);
        for (var i = 0; i < 100; i++)
            Assert.Contains(range.Roll().Value, new[] { 0, 5, 10 });
        Assert.Equal(12, new IntRange(0, 11, 4).Roll(new Always(11)).Value);
        Assert.Equal(10, new IntRange(10).Roll(new Always(-1)).Value);
    }

    [Theory]
    [InlineData(1, IntRange.StringVisibleMode.ResultGreaterThenOne, "")]
    [InlineData(3, IntRange.StringVisibleMode.ResultGreaterThenOne, "3")]
    [InlineData(3, IntRange.StringVisibleMode.Range, "2-8")]
    [InlineData(3, IntRange.StringVisibleMode.Empty, "")]
    public void A_rolled_number_is_shown_as_its_range_says(int value, IntRange.StringVisibleMode mode, string text) =>
        Assert.Equal(text, new IntRange.Rolled(value, 2, 8, mode).ToString());

    sealed class Always(int number) : IRandomSource
    {
        public double NextDouble() => number;

        public int NextInt(int min, int max) => number;

        public double NextDouble(double min, double max) => number;
    }
}
