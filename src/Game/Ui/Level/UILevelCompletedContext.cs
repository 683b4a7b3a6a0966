using System.Linq;
using Binding;
using Engine;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Shop;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>A level is won: what the player has earned, and what for. All of it is his already.</summary>
public sealed class UILevelCompletedContext : BaseUIContext
{
    const float ListElementShowDelayInSeconds = 0.08f;
    const int TaskCount = 6, TasksOfShortList = 4;
    const string AdPlacement = "double_level_reward";

    /// <summary>What the staff say, in turn from level to level.</summary>
    static readonly LocKey[] _praise =
    [
        LocKeys.UI.WindowLevelCompletedCloudMessage, LocKeys.UI.WindowLevelCompletedCloudMessage2, LocKeys.UI.WindowLevelCompletedCloudMessage3,
        LocKeys.UI.WindowLevelCompletedCloudMessage4, LocKeys.UI.WindowLevelCompletedCloudMessage5, LocKeys.UI.WindowLevelCompletedCloudMessage6,
    ];

    [Authored] string _successCountFormat = "<color=#2C7F35>{0}</color>/{1}", _failCountFormat = "<color=#D6434A>{0}</color>/{1}";

    readonly StringProperty _level = new("");
    readonly IntProperty _restaurantIndex = new(1), _mainRewardCount = new(), _extraCoins = new();
    readonly BoolProperty _showAd = new(), _isShortList = new();
    readonly ListProperty<LevelTaskElement> _tasks = new();
    readonly CommandProperty _animateOpening = new();
    readonly IntProperty _piggyBankReward = new();
    readonly BoolProperty _isPiggyBankFull = new(), _isPiggyBankVisible = new();

    public sealed class LevelTaskElement : BaseListElementData
    {
        readonly BoolProperty _isEnabled = new(), _isListed = new(), _boolResult = new(), _isBooleanTask = new();
        readonly SpriteProperty _taskIcon = new(), _rewardIcon = new();
        readonly LocalizedStringProperty _name = new();
        readonly StringProperty _countResult = new("");
        readonly IntProperty _rewardCount = new();
        readonly FloatProperty _showDelay = new();
        readonly BoolProperty _hasReward = new();

        public bool IsListed => _isListed.Value;

        public int Reward => _rewardCount.Value;

        /// <param name="isKnown">The player has met what it speaks of.</param>
        public LevelTaskElement SetActive(bool isEnabled, bool isKnown = true)
        {
            (_isEnabled.Value, _isListed.Value) = (isEnabled, isEnabled && isKnown);
            return this;
        }

        public LevelTaskElement SetName(LocalizedString name)
        {
            _name.Value = name;
            return this;
        }

        public LevelTaskElement SetReward(Sprite? icon, int amount)
        {
            (_rewardIcon.Value, _rewardCount.Value, _hasReward.Value) = (icon, amount, amount > 0);
            return this;
        }

        public void AddReward(int amount) => SetReward(_rewardIcon.Value, Reward + amount);

        public LevelTaskElement SetShowDelay(float seconds)
        {
            _showDelay.Value = seconds;
            return this;
        }

        public LevelTaskElement SetBooleanTask(Sprite? icon, bool complete)
        {
            (_taskIcon.Value, _boolResult.Value, _isBooleanTask.Value) = (icon, complete, true);
            return this;
        }

        public LevelTaskElement SetCountableTask(Sprite? icon, string count)
        {
            (_taskIcon.Value, _countResult.Value, _isBooleanTask.Value) = (icon, count, false);
            return this;
        }
    }

    public void OnClickExtraCoinsForAd()
    {
        if (!IsStatesBusy && _showAd.Value)
            GetExtraCoinsForAdAsync(GetState<LevelResultState>().Data).Forget();
    }

    async Task GetExtraCoinsForAdAsync(LevelResultState.LevelResult result)
    {
        if (!await UnavailableAdState.WatchAsync(AdPlacement) || result.ExtraCoins == 0)
            return;
        var coins = result.ExtraCoins;
        (result.ExtraCoins, _showAd.Value) = (0, false);
        CoreHub.Models.Get<CurrencyModel>().Add(CurrencyTypeEnum.Soft, coins, GenericOperationSource.LevelCompletedAd);
        result.Earnings.SoftRewards.Add(coins, GenericOperationSource.LevelCompletedAd);
        CoreHub.SoundController.PlayUISound(UISoundType.Get);
    }

    [GameHotkey(InputActionType.NavBack)]
    public void ExitMenu()
    {
        if (IsStatesBusy)
            return;
        CoreHub.States.Delayers.Add(static () => CoreHub.ShutterController.Get<LogoShutterNode>().Activate(instant: false, autoClose: true));
        var result = GetState<LevelResultState>().Data;
        LetCoinsFly(result.Earnings.SoftRewards.Total);
        if (GetState<MainMenuState>().Data is { } menu)
            menu.RewardsToPresent = [.. result.Rewards.Items];
        var progress = CoreHub.Models.Get<ProgressModel>();
        var (finished, next) = (progress.LastCompleted.Value.Restaurant, progress.Current.Value.Restaurant);
        if (finished == next)
        {
            SwitchToMainMenu(addToStack: true);
            return;
        }
        SetStateData<RestaurantsPreviewState>(new RestaurantsPreviewState.PreviewData(finished, next));
        SwitchState<RestaurantsPreviewState>(addToStack: true);
    }

    /// <summary>The coins are the player's already; in the menu he sees them come.</summary>
    static void LetCoinsFly(int coins)
    {
        var balance = CoreHub.Models.Get<CurrencyModel>().GetBalance(CurrencyTypeEnum.Soft);
        if (coins <= 0 || !CoreHub.FloatingHintManager.UICamera.IsAlive())
            return;
        var bursts = GetContext<BurstParticlesController>();
        var flight = bursts.CreateOperationFromScreenPosition(new ParticleLaunchData(CurrencyTypeEnum.Soft, balance - coins, balance), CoreHub.FloatingHintManager.ViewportToScreen(new(0.5f, 0.5f, 0)), 0.2f);
        bursts.ScheduleOperationBurst(flight);
        bursts.CaptureOperationTarget(flight);
    }

    protected override void OnShadowClicked() => ExitMenu();

    protected override void OnPreload()
    {
        base.OnPreload();
        while (_tasks.Count < TaskCount)
            _tasks.Add(new());
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        var result = GetState<LevelResultState>().Data;
        GetContext<CharacterHintContext>().ShowHint(new(PraiseFor(result.Level).ToLocalizedString(), CharacterHintContext.HintOptionsEnum.HideImmediate)).AddTo(OnDeactivateDisposables);
        (_level.Value, _restaurantIndex.Value) = ($"{result.Level.Level}", result.Level.Restaurant);
        _mainRewardCount.Value = result.Earnings.SoftRewards.Total;
        result.Earnings.SoftRewards.Changed.AddListener(change => { _mainRewardCount.Value = change.Total; }).AddTo(OnDeactivateDisposables);
        (_extraCoins.Value, _showAd.Value) = (result.ExtraCoins, result.ExtraCoins > 0);
        ShowTasks(result);
        ShowPiggyBank(result.Level);
        GetContext<GameSessionContext>().RestaurantSounds?.Play(RestaurantSoundCue.LevelWin);
        _animateOpening.Invoke();
    }

    /// <summary>Whoever wins the very last level has won them all.</summary>
    static LocKey PraiseFor(LevelId level) => GetContext<JSONDatabasesContext>().LevelsJDB.GetNextNumber(level) == level
        ? LocKeys.UI.WindowLevelCompletedCloudMessageEnd
        : _praise[level.Level % _praise.Length];

    /// <summary>What has been saved on top since the player was last in the menu.</summary>
    void ShowPiggyBank(LevelId level)
    {
        var piggyBank = CoreHub.Models.Get<PiggyBankModel>();
        _isPiggyBankVisible.Value = piggyBank.IsOpenIn(level) && piggyBank.FindLot() != null;
        (_piggyBankReward.Value, _isPiggyBankFull.Value) = (piggyBank.PendingAmount, piggyBank.StoredAmount >= piggyBank.Max);
    }

    /// <summary>In the first level everybody waits patiently, and no table attracts flies. The first order and the bin come together.</summary>
    static bool IsKnown(GenericOperationSource bonus, LevelId level) => bonus switch
    {
        GenericOperationSource.AllWishesCompletedBonus or GenericOperationSource.NoDropBonus =>
            GetContext<DatabasesContext>().CalendarEventsConfig.IsUnlocked(CalendarFeatureNames.InventoryDrop, level),
        GenericOperationSource.CleanRunBonus => level > LevelId.First,
        _ => true,
    };

    void ShowTasks(LevelResultState.LevelResult result)
    {
        var (databases, stats, earnings) = (GetContext<DatabasesContext>(), result.Stats, result.Earnings);
        var (icons, targets, constraints) = (databases.CommonIconsDB, databases.LevelTargetsDB, databases.LevelConstraintsDB);
        Count(0, IconKind.Bucks, LevelTargetConfig.Targets.Bucks, earnings.Earned.Total, earnings.Possible.Total, GenericOperationSource.EarnedBucksBonus);
        Count(1, IconKind.Like, LevelTargetConfig.Targets.Likes, stats.Likes, stats.BoundWishes, GenericOperationSource.LikesBonus);
        Count(2, IconKind.Smile, LevelTargetConfig.Targets.Smiles, stats.Smiles, stats.SpawnedClients, GenericOperationSource.SmilesBonus);
        ShowConstraint(3, LevelConstraintConfig.Constraints.MissOrderNotAllowed, GenericOperationSource.AllWishesCompletedBonus)
            .SetCountableTask(constraints.GetIcon(LevelConstraintConfig.Constraints.MissOrderNotAllowed, small: true),
                string.Format(stats.ServedWishes >= stats.BoundWishes ? _successCountFormat : _failCountFormat, stats.ServedWishes, stats.BoundWishes));
        Check(4, LevelConstraintConfig.Constraints.DropNotAllowed, stats.NoDrop, GenericOperationSource.NoDropBonus);
        Check(5, LevelConstraintConfig.Constraints.FliesNotAllowed, stats.IsClean, GenericOperationSource.CleanRunBonus);
        for (var i = TaskCount; i < _tasks.Count; i++)
            _tasks[i].SetActive(false);
        // What a newcomer is paid for things that he has not met yet comes with his earnings, so that the lines add up to the total.
        _tasks[0].AddReward(_tasks.Where(static task => !task.IsListed).Sum(static task => task.Reward));
        _isShortList.Value = _tasks.Count(static task => task.IsListed) <= TasksOfShortList;

        void Count(int row, IconKind icon, LevelTargetConfig.Targets kind, int count, int total, GenericOperationSource source) =>
            Show(row, source).SetName(targets[kind]?.Description ?? default).SetCountableTask(icons.GetSprite(icon), string.Format(_successCountFormat, count, total));

        void Check(int row, LevelConstraintConfig.Constraints kind, bool isMet, GenericOperationSource source) =>
            ShowConstraint(row, kind, source).SetBooleanTask(constraints.GetIcon(kind, small: true), isMet);

        LevelTaskElement ShowConstraint(int row, LevelConstraintConfig.Constraints kind, GenericOperationSource source) =>
            Show(row, source).SetName(constraints[kind]?.Description ?? default);

        LevelTaskElement Show(int row, GenericOperationSource source) =>
            _tasks[row].SetActive(true, IsKnown(source, result.Level)).SetShowDelay(row * ListElementShowDelayInSeconds).SetReward(icons.GetSmallSprite(IconKind.Coin), earnings.SoftRewards.Get(source));
    }
}
