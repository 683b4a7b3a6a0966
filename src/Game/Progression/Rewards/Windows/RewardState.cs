using System.Linq;
using Engine;
using Game.Models;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Progression;

/// <summary>
/// Shows the player what he has got. All of it is his already: whoever gives something redeems it first, so that nothing is lost
/// when the game ends in the middle of the show.
/// </summary>
public sealed class RewardState : BaseRestorableState
{
    const float FlightDelay = 0.2f;

    /// <summary>Where a reward comes from, when the player has seen it before.</summary>
    /// <param name="Size">How high it is there.</param>
    public readonly record struct EntryPlacement(Vector3 Position, float Size);

    /// <summary>A reward that is to be shown.</summary>
    /// <param name="Particles">The flight to its counter. Without one it goes to the button that starts the next level.</param>
    /// <param name="Text">What is shown instead of the amount.</param>
    public readonly record struct Entry(
        RewardAmount.ResolvedReward Reward,
        ParticleLaunchOperation? Particles = null,
        EntryPlacement? Placement = null,
        string? Text = null);

    public sealed class RewardData(
        IReadOnlyList<Entry> entries, RewardSource source, string? title = null, string? description = null, bool pauseGame = false)
        : RestorableStateData
    {
        public static readonly RewardData Empty = new([], RewardSource.Regular);

        /// <summary>Told when the first reward begins to move, and when the last has arrived. Rewards in a chest tell nothing.</summary>
        public event Action? AppearStarted, AppearFinished;

        public IReadOnlyList<Entry> Entries { get; } = entries;
        public RewardSource Source { get; } = source;
        public string? Title { get; } = title;
        public string? Description { get; } = description;
        public bool PauseGame { get; } = pauseGame;

        public void RaiseAppearStarted() => AppearStarted?.Invoke();

        public void RaiseAppearFinished() => AppearFinished?.Invoke();
    }

    /// <summary>
    /// Makes entries of rewards that the player has got. Currencies will fly to their counters, which show the old balance until then.
    /// </summary>
    public static List<Entry> MakeEntries(IEnumerable<RewardAmount.ResolvedReward> rewards)
    {
        var bursts = GetContext<BurstParticlesController>();
        var purse = CoreHub.Models.Get<CurrencyModel>();
        var entries = rewards.Select(static reward => new Entry(reward)).ToList();
        var later = new Dictionary<CurrencyTypeEnum, long>();   // what the entries behind will add
        for (var i = entries.Count - 1; i >= 0; i--)
        {
            var reward = entries[i].Reward;
            if (CurrencyOf(reward) is not var (currency, amount) || !HasCounter(currency))
                continue;
            var after = purse.GetBalance(currency) - later.GetValueOrDefault(currency);
            later[currency] = later.GetValueOrDefault(currency) + amount;
            var launch = new ParticleLaunchData(currency, after - amount, after);
            entries[i] = new(reward, bursts.CreateOperationWithNoPosition(launch, FlightDelay));
        }
        foreach (var entry in entries)
            if (entry.Particles is { } flight)
                bursts.CaptureOperationTarget(flight);
        return entries;
    }

    static (CurrencyTypeEnum Currency, int Amount)? CurrencyOf(RewardAmount.ResolvedReward reward) => reward.Reward switch
    {
        CurrencyRewardConfig currency => (currency.CurrencyType, reward.Amount.Value),
        PiggyBankRewardConfig piggyBank => (CurrencyTypeEnum.Soft, piggyBank.GetAmount()),
        _ => null,
    };

    static bool HasCounter(CurrencyTypeEnum currency) =>
        ParticleTargetController.GetTarget(currency).Component?.Transform.IsAlive() == true;

    /// <summary>
    /// Shows rewards over whatever the player is doing, and leads back there. When others are being shown or a blind is closing, these
    /// wait until then.
    /// </summary>
    public static void Show(RewardData data)
    {
        if (CoreHub.States.Current is RewardState || CoreHub.States.Delayers.InProgress)
        {
            ShowLater(data).Forget();
            return;
        }
        OpenState<RewardState>(data);
    }

    static async Task ShowLater(RewardData data)
    {
        try
        {
            await CoreHub.States.WaitWhileState<RewardState>(CoreHub.States.UntilRestart);
        }
        catch (OperationCanceledException)
        {
            ReleaseCounters(data);   // nobody will show these rewards any more
            return;
        }
        Show(data);
    }

    public static Type GetContextType(RewardData data)
    {
        if (data.Source.IsOverlaySource())
            return typeof(UIOverlayRewardContext);
        return data.Source.IsChestSource() || data.Entries.Count > 1 ? typeof(UICompositeRewardContext) : typeof(UISingleRewardContext);
    }

    public RewardData GetData() => RawData as RewardData ?? RewardData.Empty;

    protected override void CreateDefaultData() => SetData(RewardData.Empty);

    protected override void OnEnableState()
    {
        base.OnEnableState();
        var data = GetData();
        CoreHub.ContextManager.Activate(GetContextType(data));
        if (!data.PauseGame && !CoreHub.States.HaveStateOnStack<LevelState>())
            return;
        CoreHub.PauseManager.Pause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Pause);
    }

    protected override void OnDisableState()
    {
        Deactivate<UIOverlayRewardContext>();
        Deactivate<UISingleRewardContext>();
        Deactivate<UICompositeRewardContext>();
        ReleaseCounters(GetData());
        CoreHub.PauseManager.Unpause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Normal);
        base.OnDisableState();
    }

    /// <summary>Lets counters show at once what the player has, when he leaves before his rewards fly there.</summary>
    static void ReleaseCounters(RewardData data)
    {
        foreach (var entry in data.Entries)
            entry.Particles?.Release();
    }
}
