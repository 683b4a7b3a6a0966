using System.Linq;
using System.Reactive;
using Binding;
using Engine;
using Engine.Streams;
using Game.Boosts;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Startup;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>What the next level wants, and which boosts the player takes along.</summary>
[GameHotkeyBlocker]
public sealed class UILevelBriefingContext : BaseUIContext
{
    public enum BoostSelectionState
    {
        Locked = 0,
        Available = 1,
        Selected = 2,
    }

    readonly BoolProperty _hardMode = new(), _bonusMode = new();
    readonly BoolProperty _hasBoosts = new();   // none of them is open before the player has won some levels
    readonly IntProperty _restaurantIndex = new(1);
    readonly StringProperty _level = new("");
    readonly ListProperty<ObjectiveElement> _objectives = new();

    // The sweets that this level gets for those won before it.
    readonly BoolProperty _candyEventIsActive = new();
    readonly IntProperty _winStreak = new();
    readonly IntProperty _candies = new();

    public readonly ListProperty<BoostElement> Boosts = new();

    LevelId _currentLevel;
    BoostsContext _boostsContext = null!;
    BoostsModel _boostsModel = null!;
    AmuletsModel _amuletsModel = null!;

    /// <summary>Something to reach, or something that must not happen.</summary>
    public sealed class ObjectiveElement(Sprite? sprite, int target, bool positive, LocalizedString description) : BaseListElementData
    {
        readonly SpriteProperty _sprite = new(sprite);
        readonly IntProperty _target = new(target);
        readonly BoolProperty _positive = new(positive);
        readonly LocalizedStringProperty _description = new(description);

        public ObjectiveElement() : this(null, 0, true, default) { }
    }

    public sealed class BoostElement : BaseListElementData
    {
        public readonly BoolProperty CanUse = new(), IsSelected = new(), IsUnlocked = new();
        public readonly IntProperty Count = new(), UnlockLevel = new();
        public readonly StringProperty UnlimitedEstimate = new("");
        public readonly EnumProperty<BoostSelectionState> State = new();
        readonly SpriteProperty _icon = new();
        readonly LocalizedStringProperty _name = new();
        readonly TransformProperty _view = new();
        readonly StringProperty _countText = new("0");

        public BoostElement()
        {
            IsSelected.Subscribe(_ => Show());
            IsUnlocked.Subscribe(_ => Show());
            Count.Subscribe(count => _countText.Value = StringTools.NumToOneSignStringOverflow(count));
        }

        public BoostElement(BaseBoostConfig config, LevelId opens) : this() =>
            (BoostType, _icon.Value, _name.Value, UnlockLevel.Value) = (config.BoostType, config.Icon, config.LocalizedName, opens.Level);

        public BoostTypeEnum BoostType { get; }

        /// <summary>The card, once it is there.</summary>
        public SceneObject? View => _view.Value?.SceneObject;

        /// <summary>An amulet gives it for every level as long as it lasts.</summary>
        public bool IsUnlimited => !string.IsNullOrEmpty(UnlimitedEstimate.Value);

        void Show() => State.Value = !IsUnlocked.Value ? BoostSelectionState.Locked : IsSelected.Value ? BoostSelectionState.Selected : BoostSelectionState.Available;
    }

    public void Play()
    {
        if (IsStatesBusy)
            return;
        CoreHub.States.RemoveAllStatesFromStackExcept(typeof(StartState), typeof(MainMenuState), typeof(BriefingState));
        SetStateData<LevelState>(new LevelState.StartData(_currentLevel) { Boosts = [.. Selected.Where(static boost => !boost.IsUnlimited).Select(static boost => boost.BoostType)] });
        SwitchState<LevelState>(addToStack: true);
    }

    /// <summary>To better equipment, and back.</summary>
    public void OpenShop()
    {
        if (IsStatesBusy)
            return;
        SetStateData<EnhancementShopState>(new EnhancementShopState.ShopData());
        SwitchState<EnhancementShopState>(addToStack: true);
    }

    [GameHotkey(InputActionType.NavBack)]
    public void Back()
    {
        if (!IsStatesBusy)
            SwitchToMainMenu(addToStack: true);
    }

    IEnumerable<BoostElement> Selected => Boosts.Where(static boost => boost.State.Value == BoostSelectionState.Selected);

    protected override void OnShadowClicked() => Back();

    protected override void OnActivate()
    {
        base.OnActivate();
        (_boostsModel, _amuletsModel) = (CoreHub.Models.Get<BoostsModel>(), CoreHub.Models.Get<AmuletsModel>());
        _boostsContext = GetContext<BoostsContext>();
        _boostsContext.Reset();
        _currentLevel = GetState<MainMenuState>().Data?.Level ?? CoreHub.Models.Get<ProgressModel>().Current.Value;
        (_level.Value, _restaurantIndex.Value) = ($"{_currentLevel.Level}", _currentLevel.Restaurant);
        ShowObjectives(LevelState.ResolveLevelConfig(_currentLevel));
        if (Boosts.Count == 0)
            SpawnBoosts();
        BindBoosts(GetState<BriefingState>().Data);
        ShowStreak(CoreHub.Models.Get<CandyEventModel>());
    }

    void ShowStreak(CandyEventModel streak)
    {
        _candyEventIsActive.Value = streak.IntroShown.Value && streak.IsUnlocked(_currentLevel);
        if (!_candyEventIsActive.Value)
            return;
        streak.WinStreak.Subscribe(wins => (_winStreak.Value, _candies.Value) = (Math.Min(wins, CandyEventModel.MaxStreak), streak.GetCandies())).AddTo(OnDeactivateDisposables);
        StartState.Running!.Events.OnEventPresentation.Invoke(new(EventPresentationKind.WinStreak));
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        foreach (var boost in Boosts)
            boost.IsSelected.Value = false;
    }

    void ShowObjectives(LevelJConfig? level)
    {
        _objectives.Clear();
        (_hardMode.Value, _bonusMode.Value) = (level is { Difficulty: DifficultyEnum.Hard }, level is { IsBonus: true });
        if (level == null)
            return;
        var databases = GetContext<DatabasesContext>();
        var target = level.TargetConfig;
        _objectives.Add(new(databases.LevelTargetsDB.GetIcon(target.Target), target.Value, positive: true, databases.LevelTargetsDB[target.Target]?.Description ?? default));
        foreach (var constraint in level.ConstraintsConfig.List)
            _objectives.Add(new(databases.LevelConstraintsDB.GetIcon(constraint, small: false), 1, positive: false, databases.LevelConstraintsDB[constraint]?.Description ?? default));
    }

    void SpawnBoosts()
    {
        foreach (var config in GetContext<DatabasesContext>().BoostDB)
        {
            if (config.Stage != BoostStage.LevelStart)
                continue;
            var boost = new BoostElement(config, _boostsContext.GetBoostLockInfo(config.BoostType));
            boost.OnClick += _ => ClickBoost(boost);
            Boosts.Add(boost);
        }
    }

    void BindBoosts(BriefingState.BriefingData data)
    {
        foreach (var boost in Boosts)
        {
            boost.IsSelected.Value = data.Boosts.Contains(boost.BoostType);
            _boostsModel.ObserveState(boost.BoostType).Subscribe(state =>
            {
                (boost.Count.Value, boost.IsUnlocked.Value, boost.CanUse.Value) = (state.Left, state.IsUnlocked, state.CanUse);
                if (!state.CanUse && !boost.IsUnlimited)
                    boost.IsSelected.Value = false;
                _hasBoosts.Value = Boosts.Any(static one => one.IsUnlocked.Value);
            }).AddTo(OnDeactivateDisposables);
        }
        data.Boosts = [];
        RefreshAmulets();
        var clock = CoreHub.TimeController;   // which may go before the window when the game ends
        clock.OnPerSecondUpdateEvent += RefreshAmulets;
        OnDeactivateDisposables.Add(System.Reactive.Disposables.Disposable.Create(() => clock.OnPerSecondUpdateEvent -= RefreshAmulets));
    }

    void RefreshAmulets()
    {
        foreach (var boost in Boosts)
        {
            var left = _amuletsModel.BoostAmuletSecondsLeft(boost.BoostType);
            if (left <= 0 && !boost.IsUnlimited)
                continue;
            boost.UnlimitedEstimate.Value = left > 0 ? TimeLeftFormatter.FormatClock(left) : "";
            boost.IsSelected.Value = left > 0;
        }
    }

    void ClickBoost(BoostElement boost)
    {
        if (boost.IsUnlimited)
            return;
        if (boost.State.Value == BoostSelectionState.Available && boost.Count.Value == 0)
            OfferMore(boost.BoostType);
        else if (boost.CanUse.Value)
            boost.IsSelected.Value = !boost.IsSelected.Value;
        else if (boost.State.Value == BoostSelectionState.Locked)
            CoreHub.GodVoice.Show(LocKeys.UI.WindowLevelBriefingBoostersLock.Localize(boost.UnlockLevel.Value), 3);
    }

    /// <summary>What was chosen before is chosen again when the player comes back, together with what he has bought.</summary>
    void OfferMore(BoostTypeEnum missing)
    {
        if (IsStatesBusy)
            return;
        var chosen = Selected.Select(static boost => boost.BoostType).ToList();
        SetStateData<ExtraBoostsState>(new ExtraBoostsState.OfferData(pauseGame: false, missing, isBought =>
        {
            if (isBought && !chosen.Contains(missing))
                chosen.Add(missing);
            SetStateData<BriefingState>(new BriefingState.BriefingData { Boosts = chosen });
        }));
        SwitchState<ExtraBoostsState>(addToStack: true);
    }
}
