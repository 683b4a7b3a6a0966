using System.Collections;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Tutorial;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools;

namespace Game.Startup;

/// <summary>What the next visit of the main menu shows.</summary>
public sealed class MainMenuData(LevelId level) : RestorableStateData
{
    /// <summary>The level that is offered. Its restaurant stands behind the menu.</summary>
    public LevelId Level { get; set; } = level;

    /// <summary>The briefing opens as soon as the menu is there.</summary>
    public bool OpenBriefing { get; set; }

    /// <summary>The menu shows them when it opens, once.</summary>
    public List<RewardAmount.ResolvedReward>? RewardsToPresent { get; set; }

    /// <summary>Called once, when the menu stands.</summary>
    public Action? MenuShown { get; set; }
}

/// <summary>Between levels: the main menu over the restaurant, in which nobody plays.</summary>
public sealed class MainMenuState : BaseRestorableState
{
    GameSessionContext? _session;

    public MainMenuData? Data => RawData as MainMenuData;

    /// <summary>A window may open by itself: the menu is in front, and nothing holds it back.</summary>
    /// <param name="ignoreScheduler">Also while something is being presented or waits for it.</param>
    /// <param name="alsoIn">States that count like the menu.</param>
    public bool IsAutoWindowsAllowed(bool ignoreScheduler, params ReadOnlySpan<Type> alsoIn) =>
        GetCurrentState() is { } current && (current is MainMenuState || alsoIn.Contains(current.GetType()))
        && _session is { IsInitialized: true } session && session.GameFeatures.IsEnabled(GameFeature.UIAutoWindows)
        && !CoreHub.LoadingScreen.IsActive && (ignoreScheduler || !CoreHub.GameScheduler.IsBusy);

    static BaseState? GetCurrentState() => CoreHub.States.Current;

    protected override void CreateDefaultData() => SetData(new MainMenuData(CoreHub.Models.Get<ProgressModel>().Current.Value));

    protected override void OnPreload()
    {
        base.OnPreload();
        CoreHub.SoundController.PlayMusic(MusicType.Menu);
        CoreHub.SoundController.SetPreset(SoundPreset.Normal);
        Preload<GameSessionContext>(ContextFlags.KeepAlive);
        Preload<RestaurantContext>(ContextFlags.KeepAlive);
        Preload<UIMainMenuContext>();
        Preload<UISettingsContext>();
        Preload<UIGenericInfoPopupContext>(ContextFlags.KeepAlive);
    }

    protected override IEnumerator RestoreData()
    {
        yield return base.RestoreData();
        var level = Data!.Level;
        if (LevelState.ResolveLevelConfig(level) is not { } config)
        {
            Prod.LogError($"MainMenuState: Unable to load level {level}!", this);
            yield break;
        }
        _session ??= GetContext<GameSessionContext>();
        _session.StopSession();
        var restaurant = GetContext<RestaurantContext>();
        yield return restaurant.LoadWorldAsync(level.Restaurant);
        yield return restaurant.RefreshPlacementsAsync(PlacementState.Unlocked, waitForIntro: false);
        _session.Initialize();
        _session.StartSession(config, restaurant.Config!, restaurant.View!);
        _session.SetState(SessionState.Hold);
        foreach (var agent in (ReadOnlySpan<AgentType>)[AgentType.Waiter, AgentType.Admin])
            _session.AgentManager.PlaceAgent(agent, restaurant.View!.GetAgentInitialCoordinates(agent));
    }

    protected override IEnumerator AfterRestore()
    {
        CoreHub.PauseManager.Reset();
        var (shown, opensBriefing) = (Data!.MenuShown, Data.OpenBriefing);
        (Data.MenuShown, Data.OpenBriefing) = (null, false);
        Activate<UIMainMenuContext>();
        Flush();   // a change of state forgets what still waits
        if (!opensBriefing)
        {
            shown?.Invoke();
            yield break;
        }
        SetStateData<BriefingState>(new BriefingState.BriefingData { NoAnimation = true });
        SwitchState<BriefingState>(addToStack: true, _ => shown?.Invoke());
    }

    protected override void OnFixedUpdate()
    {
        if (_session is { IsInitialized: true })
            _session.FixedTick();
    }
}
