using System.Linq;
using Binding;
using Engine;
using Engine.Streams;
using Game.Boosts;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Startup;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>Shows what the next level asks for, and lets the player choose boosts for it.</summary>
[GameHotkeyBlocker]
public sealed class UILevelBriefingContext : BaseUIContext
{
    public enum BoostSelectionState
    {
        Locked = 0,
        Available = 1,
        Selected = 2,
    }

    [InjectMark] readonly AmuletsModel _amulets = null!;
    [InjectMark] readonly BoostsContext _boostsContext = null!;
    [InjectMark] readonly BoostsModel _boostsModel = null!;
    [InjectMark] readonly CandyEventModel _sweets = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly EnhancementsContext _enhancements = null!;
    [InjectMark] readonly GameEvents _events = null!;
    [InjectMark] readonly ProgressModel _progress = null!;

    readonly BoolProperty _hardMode = new(), _bonusMode = new();
    readonly BoolProperty _hasBoosts = new();   // one of them at least is open
    readonly IntProperty _restaurantIndex = new(1);
    readonly StringProperty _level = new("");
    readonly ListProperty<ObjectiveElement> _objectives = new();

    // The sweets that the player gets here for the levels that he has won in a row.
    readonly BoolProperty _candyEventIsActive = new();
    readonly IntProperty _winStreak = new();
    readonly IntProperty _candies = new();

    public readonly ListProperty<BoostElement> Boosts = new();

    LevelId _currentLevel;

    /// <summary>A line of what the level asks for: its goal, or a rule.</summary>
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

        public BoostElement(BaseBoostConfig config, LevelId opens) : this()
        {
            BoostType = config.BoostType;
            _icon.Value = config.Icon;
            _name.Value = config.LocalizedName;
            UnlockLevel.Value = opens.Level;
        }

        public BoostTypeEnum BoostType { get; }

        /// <summary>The card of the boost, as soon as it has been made.</summary>
        public SceneObject? View => _view.Value?.SceneObject;

        /// <summary>True while an amulet gives the boost to the player for every level, as long as it lasts.</summary>
        public bool IsUnlimited => !string.IsNullOrEmpty(UnlimitedEstimate.Value);

        void Show() => State.Value = (IsUnlocked.Value, IsSelected.Value) switch
        {
            (false, _) => BoostSelectionState.Locked,
            (_, true) => BoostSelectionState.Selected,
            _ => BoostSelectionState.Available,
        };
    }

    public void Play()
    {
        if (IsStatesBusy)
            return;
        CoreHub.States.RemoveAllStatesFromStackExcept(typeof(StartState), typeof(MainMenuState), typeof(BriefingState));
        var paid = Selected.Where(static boost => !boost.IsUnlimited).Select(static boost => boost.BoostType);
        SetStateData<LevelState>(new LevelState.StartData(_currentLevel) { Boosts = [.. paid] });
        if (_enhancements.HasAnyDelivered)
            DeliveryGuide.OpenBox(DeliveryGuide.ToLevel);
        else
            DeliveryGuide.ToLevel();
    }

    /// <summary>Opens the kitchen. From there the player comes back to this window.</summary>
    public void OpenShop()
    {
        if (IsStatesBusy)
            return;
        OpenState<EnhancementShopState>(new EnhancementShopState.ShopData());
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
        _boostsContext.Reset();
        _currentLevel = GetState<MainMenuState>().Data?.Level ?? _progress.Current.Value;
        _level.Value = $"{_currentLevel.Level}";
        _restaurantIndex.Value = _currentLevel.Restaurant;
        ShowObjectives(LevelState.ResolveLevelConfig(_currentLevel));
        if (Boosts.Count == 0)
            SpawnBoosts();
        BindBoosts(GetState<BriefingState>().Data);
        ShowSweets();
    }

    void ShowSweets()
    {
        _candyEventIsActive.Value = _sweets.IntroShown.Value && _sweets.IsUnlocked(_currentLevel);
        if (!_candyEventIsActive.Value)
            return;
        _sweets.WinStreak.Subscribe(wins =>
        {
            _winStreak.Value = Math.Min(wins, CandyEventModel.MaxStreak);
            _candies.Value = _sweets.GetCandies();
        }).AddTo(OnDeactivateDisposables);
        _events.OnEventPresentation.Invoke(new(EventPresentationKind.WinStreak));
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
        _hardMode.Value = level is { Difficulty: DifficultyEnum.Hard };
        _bonusMode.Value = level is { IsBonus: true };
        if (level == null)
            return;
        var (goals, rules) = (_databases.LevelTargetsDB, _databases.LevelConstraintsDB);
        var goal = level.TargetConfig;
        _objectives.Add(new(goals.GetIcon(goal.Target), goal.Value, positive: true, goals[goal.Target]?.Description ?? default));
        foreach (var rule in level.ConstraintsConfig.List)
            _objectives.Add(new(rules.GetIcon(rule, small: false), 1, positive: false, rules[rule]?.Description ?? default));
    }

    void SpawnBoosts()
    {
        foreach (var config in _databases.BoostDB)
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
                boost.Count.Value = state.Left;
                boost.IsUnlocked.Value = state.IsUnlocked;
                boost.CanUse.Value = state.CanUse;
                if (!state.CanUse && !boost.IsUnlimited)
                    boost.IsSelected.Value = false;
                _hasBoosts.Value = Boosts.Any(static one => one.IsUnlocked.Value);
            }).AddTo(OnDeactivateDisposables);
        }
        data.Boosts = [];
        RefreshAmulets();
        CoreHub.TimeController.EachSecond(RefreshAmulets).AddTo(OnDeactivateDisposables);
    }

    void RefreshAmulets()
    {
        foreach (var boost in Boosts)
        {
            var left = _amulets.BoostAmuletSecondsLeft(boost.BoostType);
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

    /// <summary>Sells a boost. When the player comes back, it is chosen together with those that he had chosen before.</summary>
    void OfferMore(BoostTypeEnum missing)
    {
        if (IsStatesBusy)
            return;
        var chosen = Selected.Select(static boost => boost.BoostType).ToList();
        OpenState<ExtraBoostsState>(new ExtraBoostsState.OfferData(pauseGame: false, missing, isBought =>
        {
            if (isBought && !chosen.Contains(missing))
                chosen.Add(missing);
            SetStateData<BriefingState>(new BriefingState.BriefingData { Boosts = chosen });
        }));
    }
}
