using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Ui;
using SVCore;

namespace Game.Tests.Ui;

/// <summary>What the staff say about a victory.</summary>
public sealed class ResultWordsTests : GameTest
{
    const int Levels = 400;

    static readonly LevelResultState.LevelResult _usual = Win(smiles: 3, DifficultyEnum.Easy);

    static LevelResultState.LevelResult Win(int smiles, DifficultyEnum difficulty) => new()
    {
        Level = LevelId.First, Sender = "", Earnings = new(), Rewards = new(), IsCompleted = true,
        Difficulty = difficulty, Stats = new() { SpawnedClients = 5, Smiles = smiles },
    };

    [Fact]
    public void Nothing_is_said_twice_within_ten_levels_however_they_go()
    {
        LevelResultState.LevelResult[] ways = [_usual, Win(5, DifficultyEnum.Easy), Win(3, DifficultyEnum.Hard), Win(5, DifficultyEnum.Hard)];
        var chance = new System.Random(1);
        var last = new Dictionary<LocKey, int>();
        for (var level = 0; level < Levels; level++)
        {
            var words = VictoryWords.Find(level, ways[chance.Next(ways.Length)]);
            Assert.True(level - last.GetValueOrDefault(words, -Levels) > 10, $"{words.Entry} comes again in level {level}.");
            last[words] = level;
        }
        Assert.True(last.Count > 20);
    }

    [Fact]
    public void Nobody_hears_of_smiles_or_trouble_that_there_were_not()
    {
        string[] special = ["perfect", "hard", "narrow"];
        Assert.DoesNotContain(Enumerable.Range(0, Levels), level => special.Any(VictoryWords.Find(level, _usual).Entry!.Contains));
        var perfect = Enumerable.Range(0, Levels).Select(static level => VictoryWords.Find(level, Win(5, DifficultyEnum.Easy)).Entry!);
        Assert.Equal(["perfect"], special.Where(kind => perfect.Any(words => words.Contains(kind))));
    }

    /// <summary>Leo says what has an exclamation mark, and Vera all else. In some languages a verb tells who speaks.</summary>
    [Fact]
    public void The_same_person_speaks_in_every_language()
    {
        var speakers = Texts.Locales.Select(static language =>
        {
            Texts.Select(language.Code);
            return Texts.Keys("UI").Where(static key => key.Contains("cloud_message") && Texts.Get("UI", key).Contains('!')).Order().ToArray();
        }).ToArray();
        Assert.NotEmpty(speakers[0]);
        Assert.All(speakers, lines => Assert.Equal(speakers[0], lines));
    }
}
