using System.IO;
using System.Text.RegularExpressions;
using Engine;
using Game.Config;
using Game.Startup;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Varnholt.Tools;

namespace Game.Tests.Config;

/// <summary>The document as a server sends it: what is forgiven, and what makes the game refuse it.</summary>
public sealed class DocumentTests : GameTest
{
    static readonly string _document = File.ReadAllText(DataFolders.ContentFile("built/document.json"));

    readonly RestaurantDB _restaurants;

    public DocumentTests()
    {
        ConvertersInstaller.Initialize();
        _restaurants = Assets.Load<RestaurantDB>("databases/restaurants")!;
    }

    GameConfig Convert(Action<JObject> change)
    {
        var document = JObject.Parse(_document);
        change(document);
        return JsonConvert.DeserializeObject<GameConfigPacket>(document.ToString())!.ToGameConfig(_restaurants);
    }

    [Fact]
    public void Unknown_names_and_odd_numbers_are_forgiven()
    {
        var config = Convert(document =>
        {
            var level = document["levels"]![0]!["variants"]![0]!;
            (level["duration"], level["difficulty"]) = (0, "Medium");
            level["clients"]![0]!["name"] = "Nobody";
            document["levels"]![1]!["id"] = JObject.Parse("""{"Restaurant": 1, "Level": 2}""");
            foreach (var part in (string[])["inApps", "offerStore", "events", "calendar"])
                document.Remove(part);
        });
        var first = config.GameProfile.LevelsJDB.DB[0];
        Assert.Equal((300, DifficultyEnum.Easy, null), (first.Duration, first.Difficulty, first.SequenceConfig.Data[0].TraitId));
        Assert.Equal("1-2", config.GameProfile.LevelsJDB.DB[1].Number.ToString());
        Assert.Null(config.BattlePassConfigPacket);
        Assert.Empty(config.OffersRecord!.Lots);
        Assert.Contains("Default value used: Easy", Assert.Single(Errors));
    }

    [Theory]
    [InlineData("outfit", "outfit")]
    [InlineData("endlessOffer", "endlessOffer")]
    [InlineData("bots", "bots")]
    [InlineData("levels", "levels[1-1]")]
    [InlineData("traits", "levels[1-1]")]
    [InlineData("formulas.formulas[0]", "formulas[PriceByTimer]")]
    [InlineData("levels[3].variants", "levels[1-4].variants")]
    [InlineData("levels[3]", "1-5")]                                  // a gap
    [InlineData("levels[3].variants[0].clients", "Nobody comes to level 1-4")]
    [InlineData("traits[0].tableDelay", "traits[Stroller].tableDelay")]
    [InlineData("bots.traits[0].victoryChance", "bots[Battle0].victoryChance")]
    [InlineData("battles.events[0].tournament", "events[BattleVictories].tournament")]
    public void Without_something_essential_the_whole_document_is_refused_and_the_reason_named(string missing, string reason)
    {
        var refusal = Assert.Throws<InvalidDataException>(() => Convert(document =>
        {
            var part = document.SelectToken(missing)!;
            if (part.Parent is JProperty named)
                named.Remove();
            else
                part.Remove();
        }));
        Assert.Contains(reason, refusal.Message);
    }

    [Fact]
    public void The_copy_that_comes_with_the_game_says_the_same_as_the_document()
    {
        Assert.Equal(Write(Convert(_ => { })), Write(BuiltInConfig.Load()));
        Assert.Empty(Errors);

        // Levels get a new id whenever they are converted.
        static string Write(GameConfig config) => Regex.Replace(JsonConvert.SerializeObject(config), "\"_id\":\"[0-9a-f]{32}\"", "");
    }
}
