using System.Reactive;
using Engine;
using Game.Config;
using Newtonsoft.Json;
using Services.Storage;
using Varnholt.Tools.EnumExtensions;

namespace Game.Models;

/// <summary>What the player is and has, apart from his restaurants.</summary>
public sealed class PlayerSaveData : StoredDataRecord<PlayerSaveData>
{
    const int FirstLives = 5;

    /// <summary>Chance that stays the same for this player, for example that of his opponents.</summary>
    [JsonProperty("cid")] public int Seed { get; private set; }

    [JsonProperty("ses")] public readonly ReactiveValue<int> LaunchCount = new();

    /// <summary>Levels won in a row, as far as the event counts them.</summary>
    [JsonProperty("wstrk")] public readonly ReactiveValue<int> WinStreak = new();

    [JsonProperty("lv")] public readonly ReactiveValue<int> Lives = new(FirstLives);

    [JsonProperty("pb")] public readonly ReactiveValue<int> PiggyBankCoins = new();

    /// <summary>Won for the piggy bank, and not yet seen falling in.</summary>
    [JsonProperty("ppb")] public readonly ReactiveValue<int> PiggyBankPending = new();

    /// <summary>The level at which the player was last reminded of it.</summary>
    [JsonProperty("pbr")] public readonly ReactiveValue<LevelId> PiggyBankReminderLevel = new();

    [JsonProperty("pbp")] public readonly ReactiveValue<bool> PiggyBankPresented = new();

    [JsonProperty("name")] public readonly ReactiveValue<string> PlayerName = new("");

    /// <summary>Whose face stands for the player.</summary>
    [JsonProperty("ma")] public readonly ReactiveValue<AgentType> Character = new();

    /// <summary>Change it through <see cref="SetBalance"/>.</summary>
    [JsonProperty("wlt"), JsonConverter(typeof(ReactiveEntriesConverter<CurrencyTypeEnum, int>))]
    public readonly ReactiveDictionary<CurrencyTypeEnum, ReactiveValue<int>> Wallet = [];

    [JsonProperty("bsts")] public readonly ReactiveDictionary<BoostTypeEnum, int> BoostCounts = [];

    /// <summary>Granted, and added to the balances when the player sees it come.</summary>
    [JsonProperty("pup")] public readonly ReactiveDictionary<CurrencyTypeEnum, int> PendingCurrencies = [];

    /// <summary>Since the last won level; until then nobody has to be sent there.</summary>
    [JsonProperty("rcmd")] public readonly ReactiveValue<bool> EnhancementShopVisited = new();

    [JsonProperty("cndeprt")] public readonly ReactiveValue<bool> CandyIntroShown = new();

    [JsonProperty("plan")] public readonly ReactiveValue<MonetizationPlan> MonetizationPlan = new();

    [JsonProperty("nar")] public readonly ReactiveValue<int> PlanOfferShows = new();

    /// <summary>Above 0 the player was asked what he thinks of the game.</summary>
    [JsonProperty("rar")] public readonly ReactiveValue<int> AppReviewState = new();

    /// <summary>The ids of all that have begun to play.</summary>
    [JsonProperty("films")] public readonly ReactiveList<string> SeenFilms = [];

    public override string StorageKey => "player";

    protected override IObservable<Unit> FieldChanges => ChangesOf(LaunchCount, WinStreak, Lives, PiggyBankCoins, PiggyBankPending, PiggyBankReminderLevel,
        PiggyBankPresented, PlayerName, Character, BoostCounts, PendingCurrencies, EnhancementShopVisited, CandyIntroShown, MonetizationPlan, PlanOfferShows,
        AppReviewState, SeenFilms);

    public int GetBalance(CurrencyTypeEnum currency) => Wallet.TryGetValue(currency, out var balance) ? balance.Value : 0;

    public IReadOnlyReactiveValue<int> ObserveBalance(CurrencyTypeEnum currency) => BalanceOf(currency);

    public void SetBalance(CurrencyTypeEnum currency, int value)
    {
        BalanceOf(currency).Value = value;
        SetDirty(true);
    }

    public override void ResetToDefaults()
    {
        Seed = Engine.Random.Range(int.MinValue, int.MaxValue);
        Lives.Value = FirstLives;
        PlayerName.Value = "";
        PiggyBankReminderLevel.Value = default;
        Character.Value = AgentType.Waiter;
        MonetizationPlan.Value = Game.Config.MonetizationPlan.Free;
        foreach (var number in (ReactiveValue<int>[])[LaunchCount, WinStreak, PiggyBankCoins, PiggyBankPending, PlanOfferShows, AppReviewState, .. Wallet.Values])
            number.Value = 0;
        foreach (var mark in (ReactiveValue<bool>[])[PiggyBankPresented, EnhancementShopVisited, CandyIntroShown])
            mark.Value = false;
        foreach (var boost in EnumTools<BoostTypeEnum>.Values)
            BoostCounts[boost] = 0;
        PendingCurrencies.Clear();
        SeenFilms.Clear();
    }

    ReactiveValue<int> BalanceOf(CurrencyTypeEnum currency)
    {
        if (!Wallet.TryGetValue(currency, out var balance))
            Wallet.Add(currency, balance = new());
        return balance;
    }
}
