using System.IO;
using System.Linq;
using System.Reflection;
using Engine;
using Game.Events;
using Game.Shop;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Services.Notifications;
using Services.Storage;
using SVCore;
using Varnholt.Tools;

namespace Game.Tests.Models;

/// <summary>
/// Players keep their saves for years, whatever happens to the code. <c>old-save.json</c> holds a value under every name that lies in a save; it may grow,
/// but nothing in it may change.
/// </summary>
public sealed class OldSaveTests : GameTest
{
    const string NotificationTimes = "notifications.slots.narrowing_times";

    static readonly JObject _save = Read();

    /// <summary>Who reads what in a save.</summary>
    public static readonly TheoryData<string, string> StoredClasses = new()
    {
        { "Game.Tutorial.TutorialData, Game", "tutorial" },
        { "Game.Shop.AdsSaveData, Game", "ads" },
        { "Game.Shop.ShopData, Game", "shop" },
        { "Game.Models.OutfitSaveData, Game", "outfit" },
        { "Game.Models.AccountSettingsData, Game", "settings" },
        { "Game.Models.DeadlineTimersData, Game", "dts" },
        { "Game.Models.PlayerSaveData, Game", "player" },
        { "Game.Models.ProgressSaveData, Game", "progress" },
        { "Game.Models.RemoteVariablesSaveData, Game", "remote_variables" },
        { "Game.Models.TimeTrackerData, Game", "timetracker" },
        { "Game.Models.EquipmentData, Game", "equipment" },
        { "Game.Events.BattleEventData, Game", "tournament" },
        { "Game.Events.RaceEventData, Game", "trnmtpizzarace" },
        { "Game.Events.BattlepassSaveData, Game", "battlepass" },
        { "Game.Events.CollectableEventSaveData, Game", "colevent" },
        { "Game.Events.CollectablePrizesData, Game", "colprizes" },
        { "Game.Events.EndlessTreasureProgressData, Game", "etevent" },
        { "Game.Models.GeneralModel, Game", "Game.Models.GeneralModel" },
        { "GameModels.SystemModel, Framework", "GameModels.SystemModel" },
        { "GameModels.ScreenModel, Framework", "GameModels.ScreenModel" },
        { "Services.Network.AccountCredentials, Services", "l8_asHS-dfsp" },
        { "Services.Network.SocialProfiles, Services", "gNs02_gj2s" },
    };

    [Theory]
    [MemberData(nameof(StoredClasses))]
    public void A_save_of_today_keeps_every_value(string className, string key)
    {
        var type = Type.GetType(className);
        Assert.True(type != null, $"{className} is gone, but players have \"{key}\" in their saves. If the class was renamed or moved, "
            + $"see that it still stores itself as \"{key}\" with the same names inside, and then enter its new name here.");
        var stored = _save[key]!.ToObject(type, ConvertersInstaller.Serializer);
        Assert.Equal(key, (stored as StorageFrontend)?.StorageKey ?? (stored as SaveableModel)?.StorageKey ?? key);
        Assert.Equal(_save[key]!.ToString(), JToken.FromObject(stored!, ConvertersInstaller.Serializer).ToString());
    }

    [Fact]
    public void Every_class_that_is_saved_is_known_here()
    {
        var saved = from assembly in (Assembly[])[typeof(SaveableModel).Assembly, typeof(StorageFrontend).Assembly, typeof(AdsSaveData).Assembly]
            from type in assembly.GetTypes()
            where !type.IsAbstract && (type.IsSubclassOf(typeof(StorageFrontend)) || type.IsSubclassOf(typeof(SaveableModel)))
            select $"{type.FullName}, {assembly.GetName().Name}";
        Assert.Empty(saved.Except(StoredClasses.Select(static known => (string)known[0])));
    }

    [Fact]
    public void Names_that_lie_in_texts_of_a_save_are_understood()
    {
        Assert.True(Enum.IsDefined(Enum.Parse<BattleSkinType>((string)_save["tournament"]!["id"]!)));
        foreach (var collection in ((JObject)_save["colprizes"]!["l"]!).Properties())
            Assert.True(Enum.IsDefined(Enum.Parse<CompetitiveEventKind>(collection.Name.Split(' ')[0])));

        var times = _save[NotificationTimes]!.ToString(Formatting.None);
        Preferences.Set(NotificationTimes, times);
        var read = NotificationSlotPrefs.ReadNarrowingLogInTimes();
        Assert.Equal(new TimeSpan(12, 30, 0), read[3]);
        Preferences.Delete(NotificationTimes);
        NotificationSlotPrefs.WriteNarrowingLogInTimes(read);
        Assert.Equal(times, Preferences.GetText(NotificationTimes));
    }

    static JObject Read()
    {
        ConvertersInstaller.Install();
        using var text = File.OpenText(Path.Combine(AppContext.BaseDirectory, "Models", "old-save.json"));
        return JObject.Load(new JsonTextReader(text) { DateParseHandling = DateParseHandling.None });
    }
}
