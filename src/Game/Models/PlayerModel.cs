using Engine;
using Game.Config;
using Game.Level;
using GameModels;
using SVCore;

namespace Game.Models;

/// <summary>The player himself: his lives, which come back by and by, his name, and what he has told the game.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class PlayerModel : BaseModel
{
    [InjectMark] readonly PlayerSaveData _record = null!;
    [InjectMark] readonly TimeTrackerModel _timeTracker = null!;
    [InjectMark] readonly AmuletsModel _amulets = null!;
    [InjectMark] readonly GameEvents _events = null!;

    const string LivesKey = "playermodel-lives";
    const long SecondsPerLife = 30 * TimeTrackerModel.MinuteSeconds;

    bool _wasFull;   // no life was missing when lives were refreshed last

    /// <summary>The first level that costs a life when it is lost.</summary>
    public static readonly LevelId LivesFromLevel = new(1, 3);

    /// <summary>How many lives the player can have. It is not saved: every start begins with the usual number.</summary>
    public readonly Property<int> MaxLives = new(PlayerSaveData.FirstLives);

    public IReadOnlyReactiveValue<int> Lives => _record.Lives;

    public bool HasMissingLives => _record.Lives.Value < MaxLives;

    public long SecondsToNextLife => HasMissingLives ? _timeTracker.SecondsToNext(LivesKey, SecondsPerLife) : SecondsPerLife;

    public int Seed => _record.Seed;

    public int LaunchCount => _record.LaunchCount.Value;

    public IReadOnlyReactiveValue<string> PlayerName => _record.PlayerName;

    public IReadOnlyReactiveValue<AgentType> Character => _record.Character;

    public IReadOnlyReactiveValue<MonetizationPlan> MonetizationPlan => _record.MonetizationPlan;

    public int PlanOfferShows => _record.PlanOfferShows.Value;

    public bool HasReviewedApp => _record.AppReviewState.Value > 0;

    public ReactiveValue<bool> EnhancementShopVisited => _record.EnhancementShopVisited;

    /// <summary>The ids of the films that this player has seen.</summary>
    public ReactiveList<string> SeenFilms => _record.SeenFilms;

    public void SetPlayerName(string name) => _record.PlayerName.Value = name;

    public void SetCharacter(AgentType character) => _record.Character.Value = character;

    public void SetMonetizationPlan(MonetizationPlan plan) => _record.MonetizationPlan.Value = plan;

    public void SetPlanOfferShows(int shows) => _record.PlanOfferShows.Value = shows;

    public void SetAppReviewState(int state) => _record.AppReviewState.Value = state;

    /// <summary>Takes the life that a lost level costs, unless an amulet guards it.</summary>
    public void ConsumeLife()
    {
        if (_amulets.LivesAmuletSecondsLeft < 1)
            ChangeLives(-1);
    }

    public void AddLife(GenericOperationSource reason) => AddLives(1, reason);

    public void AddLives(int delta, GenericOperationSource reason) => ChangeLives(delta);

    public void RefillLives(GenericOperationSource reason)
    {
        RefreshLives();
        _record.Lives.Value = Math.Max(0, MaxLives);
    }

    public void AddMaxLives(int delta, GenericOperationSource reason) => MaxLives.Value += delta;

    /// <summary>Gives back the lives whose time has come. That time runs only while lives are missing.</summary>
    public void RefreshLives()
    {
        if (IsReplacingData)
            return;
        var wasFull = _wasFull;
        _wasFull = !HasMissingLives;
        if (_wasFull)
            return;   // nothing is saved while nobody plays
        if (wasFull)
            _timeTracker.Restart(LivesKey);   // the player can have more lives than before
        var returned = _timeTracker.TakeElapsedPeriods(LivesKey, SecondsPerLife);
        if (returned > 0)
            _record.Lives.Value = (int)Math.Min(MaxLives, (long)_record.Lives.Value + returned);
    }

    /// <summary>What another save lacks has been missing since it was written.</summary>
    protected override void OnBeginReplaceData() => _wasFull = false;

    protected override void OnStart()
    {
        _record.LaunchCount.Value++;
        MaxLives.Value = PlayerSaveData.FirstLives;
        CoreHub.TimeController.OnPerSecondUpdateEvent += RefreshLives;
        // Others may raise MaxLives while the game starts, and must come first: too early, this would take the additional lives away.
        CoreHub.Events.OnGameEngineStart.AddListener(() =>
        {
            MaxLives.Subscribe(most => _record.Lives.Value = Math.Min(_record.Lives.Value, most));
            RefreshLives();
        }, EventSubscribeFlags.SetOrderLast);
        _events.OnLevelCompleted.AddListener(result =>
        {
            if (result.IsCompleted)
                EnhancementShopVisited.Value = false;
        });
    }

    void ChangeLives(int delta)
    {
        RefreshLives();
        if (_wasFull)
            _timeTracker.Restart(LivesKey);
        _wasFull = false;
        _record.Lives.Value = Math.Max(0, _record.Lives.Value + delta);
    }
}
