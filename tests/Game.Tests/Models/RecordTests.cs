using System.Linq;
using System.Reflection;
using Engine;
using Game.Background;
using Game.Events;
using Game.Shop;
using Game.Startup;
using Game.Tutorial;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Tests.Models;

/// <summary>No field of a record is forgotten, neither when it is saved nor when the player begins anew.</summary>
public sealed class RecordTests : GameTest
{
    [Fact]
    public void Every_change_of_a_record_is_there_at_the_next_start_until_everything_is_reset()
    {
        Start();
        var first = Describe();
        foreach (var (field, record) in Fields())
        {
            record.SetDirty(false);
            Change(field.GetValue(record)!);
            Assert.True(record.IsDirty, $"{record.GetType().Name}.{field.Name} is not saved");
        }
        var changed = Describe();
        Assert.All(changed.Zip(first), static pair => Assert.NotEqual(pair.First, pair.Second));

        GameLoop.Reset();
        ReadAsync().Forget();   // and nobody else yet: events that do not exist would end at once
        GameLoop.Play(1);
        Assert.Equal(changed, Describe());
        AppServicesHost.Storage.ResetToDefaults();
        Assert.Equal(first, Describe());
        Assert.Empty(Errors);
    }

    static void Start()
    {
        GameProgram.StartWithoutLessons();
        GameLoop.Play(1);
    }

    static async Task ReadAsync()
    {
        await AppServicesHost.StartAsync();
        await Wait.Work(AppServicesHost.Storage.InitializeAsync());
    }

    static StorageFrontend[] Records()
    {
        var storage = AppServicesHost.Storage;
        return
        [
            storage.Get<TutorialData>(), storage.Get<AdsSaveData>(), storage.Get<BattleEventData>(), storage.Get<RaceEventData>(),
            storage.Get<CollectableEventSaveData>(), storage.Get<EndlessTreasureProgressData>(),
        ];
    }

    static IEnumerable<(FieldInfo Field, StorageFrontend Record)> Fields() =>
        from record in Records()
        from field in record.GetType().GetFields()
        where field.IsDefined(typeof(JsonPropertyAttribute))
        select (field, record);

    static string[] Describe() => [.. Fields().Select(static at => $"{at.Record.StorageKey}.{at.Field.Name}: {Describe(at.Field.GetValue(at.Record)!)}")];

    static string Describe(object field) => field switch
    {
        ReactiveValue<int> number => $"{number.Value}",
        ReactiveValue<bool> mark => $"{mark.Value}",
        ReactiveValue<string> text => text.Value,
        ReactiveValue<DateTime> moment => $"{moment.Value:O}",
        ReactiveValue<TutorialModel.Step> step => $"{step.Value}",
        ReactiveValue<BattleSkinType?> league => $"{league.Value}",
        ReactiveValue<RaceStanding?> race => $"{race.Value}",
        ReactiveList<string> names => string.Join(", ", names),
        ReactiveDictionary<string, int> numbers => string.Join(", ", numbers),
        ReactiveDictionary<int, int> numbers => string.Join(", ", numbers),
        ReactiveDictionary<AdLotKind, DateTime> moments => string.Join(", ", moments.Select(static entry => $"{entry.Key} {entry.Value:O}")),
        _ => throw new NotSupportedException($"{field.GetType()}"),
    };

    static void Change(object field)
    {
        var moment = new DateTime(2026, 3, 4, 5, 6, 7, DateTimeKind.Utc);
        switch (field)
        {
            case ReactiveValue<int> number: number.Value += 5; break;
            case ReactiveValue<bool> mark: mark.Value = !mark.Value; break;
            case ReactiveValue<string> text: text.Value += "01"; break;
            case ReactiveValue<DateTime> time: time.Value = moment; break;
            case ReactiveValue<BattleSkinType?> league: league.Value = BattleSkinType.BattleSmiles; break;
            case ReactiveValue<RaceStanding?> race: race.Value = new("RaceVictories", 3, moment, 5, moment, IsSeen: true); break;
            case ReactiveValue<TutorialModel.Step> step: step.Value = TutorialModel.Step.Start("outfit").Next(); break;
            case ReactiveList<string> names: names.Add("outfit"); break;
            case ReactiveDictionary<string, int> numbers: numbers["Ann"] = 5; break;
            case ReactiveDictionary<int, int> numbers: numbers[3] = 5; break;
            case ReactiveDictionary<AdLotKind, DateTime> times: times[AdLotKind.ExtraLives] = moment; break;
        }
    }
}
