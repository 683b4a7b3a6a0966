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
    /// <summary>The lives of a new player. Nobody can have more without the golden side of the season menu.</summary>
    public const int FirstLives = 5;

    /// <summary>The seed of everything random that stays the same for this player, such as his opponents.</summary>
    [JsonProperty("cid")] public int Seed { get; private set; }

    [JsonProperty("ses")] public readonly ReactiveValue<int> LaunchCount = new();

    /// <summary>Levels won in a row, counted while the event with sweets runs.</summary>
    [JsonProperty("wstrk")] public readonly ReactiveValue<int> WinStreak = new();

    [JsonProperty("lv")] public readonly ReactiveValue<int> Lives = new(FirstLives);

    [JsonProperty("pb")] public readonly ReactiveValue<int> PiggyBankCoins = new();

    /// <summary>Coins that were won for the piggy bank, and that the player has not yet seen falling in.</summary>
    [JsonProperty("ppb")] public readonly ReactiveValue<int> PiggyBankPending = new();

    /// <summary>The level at which the player was last reminded of the piggy bank.</summary>
    [JsonProperty("pbr")] public readonly ReactiveValue<LevelId> PiggyBankReminderLevel = new();

    /// <summary>The player has been told what the piggy bank is.</summary>
    [JsonProperty("pbp")] public readonly ReactiveValue<bool> PiggyBankPresented = new();

    [JsonProperty("name")] public readonly ReactiveValue<string> PlayerName = new("");

    /// <summary>Whose face stands for the player.</summary>
    [JsonProperty("ma")] public readonly ReactiveValue<AgentType> Character = new();

    /// <summary>The player's balances. <see cref="SetBalance"/> changes them, so that they are saved.</summary>
    [JsonProperty("wlt"), JsonConverter(typeof(ReactiveEntriesConverter<CurrencyTypeEnum, int>))]
    public readonly ReactiveDictionary<CurrencyTypeEnum, ReactiveValue<int>> Wallet = [];

    [JsonProperty("bsts")] public readonly ReactiveDictionary<BoostTypeEnum, int> BoostCounts = [];

    /// <summary>Amounts that the player has been given, and that reach his balances when he sees them come.</summary>
    [JsonProperty("pup")] public readonly ReactiveDictionary<CurrencyTypeEnum, int> PendingCurrencies = [];

    /// <summary>The player has been in the kitchen since the last level that he has won, and needs no reminder of it.</summary>
    [JsonProperty("rcmd")] public readonly ReactiveValue<bool> EnhancementShopVisited = new();

    [JsonProperty("cndeprt")] public readonly ReactiveValue<bool> CandyIntroShown = new();

    [JsonProperty("plan")] public readonly ReactiveValue<MonetizationPlan> MonetizationPlan = new();

    [JsonProperty("nar")] public readonly ReactiveValue<int> PlanOfferShows = new();

    /// <summary>Above 0 once the player was asked what he thinks of the game.</summary>
    [JsonProperty("rar")] public readonly ReactiveValue<int> AppReviewState = new();

    /// <summary>The ids of the films that have begun to play for this player.</summary>
    [JsonProperty("films")] public readonly ReactiveList<string> SeenFilms = [];

    public override string StorageKey => "player";

    protected override IObservable<Unit> FieldChanges => ChangesOf(
        LaunchCount, WinStreak, Lives, PlayerName, Character,
        PiggyBankCoins, PiggyBankPending, PiggyBankReminderLevel, PiggyBankPresented,
        BoostCounts, PendingCurrencies, EnhancementShopVisited, CandyIntroShown,
        MonetizationPlan, PlanOfferShows, AppReviewState, SeenFilms);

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
        ReactiveValue<int>[] numbers =
            [LaunchCount, WinStreak, PiggyBankCoins, PiggyBankPending, PlanOfferShows, AppReviewState, .. Wallet.Values];
        foreach (var number in numbers)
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
        if (Wallet.TryGetValue(currency, out var known))
            return known;
        var balance = new ReactiveValue<int>();
        Wallet.Add(currency, balance);
        return balance;
    }
}
