using System.Linq;
using System.Threading;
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

using Constraints = LevelConstraintConfig.Constraints;
using Targets = LevelTargetConfig.Targets;

/// <summary>Shows after a won level what the player has earned, and what for. All of it is his already.</summary>
public sealed class UILevelCompletedContext : BaseUIContext
{
    [InjectMark] readonly BurstParticlesController _bursts = null!;
    [InjectMark] readonly CharacterHintContext _advice = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    [InjectMark] readonly JSONDatabasesContext _tables = null!;
    [InjectMark] readonly PiggyBankModel _piggyBank = null!;
    [InjectMark] readonly ProgressModel _progress = null!;

    const float ListElementShowDelayInSeconds = 0.08f, FlightDelay = 0.2f;
    const int TaskCount = 6, TasksOfShortList = 4;
    const string AdPlacement = "double_level_reward";

    [Authored] string _successCountFormat = "<color=#2C7F35>{0}</color>/{1}";
    [Authored] string _failCountFormat = "<color=#D6434A>{0}</color>/{1}";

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
        readonly BoolProperty _hasReward = new(), _comes = new();

        public bool IsListed => _isListed.Value;

        public int Reward => _rewardCount.Value;

        /// <param name="isKnown">The player has met what the line speaks of. Otherwise it is not listed.</param>
        public LevelTaskElement SetActive(bool isEnabled, bool isKnown = true)
        {
            _isEnabled.Value = isEnabled;
            _isListed.Value = isEnabled && isKnown;
            return this;
        }

        public LevelTaskElement SetName(LocalizedString name)
        {
            _name.Value = name;
            return this;
        }

        public LevelTaskElement SetReward(Sprite? icon, int amount)
        {
            _rewardIcon.Value = icon;
            _rewardCount.Value = amount;
            _hasReward.Value = amount > 0;
            return this;
        }

        public void AddReward(int amount) => SetReward(_rewardIcon.Value, Reward + amount);

        /// <summary>Hides the line until it comes, which then takes this long.</summary>
        public LevelTaskElement SetShowDelay(float seconds)
        {
            _showDelay.Value = seconds;
            _comes.Value = false;
            return this;
        }

        /// <summary>Lets the line come, after its delay.</summary>
        public void Come() => _comes.Value = true;

        public LevelTaskElement SetBooleanTask(Sprite? icon, bool complete)
        {
            _taskIcon.Value = icon;
            _boolResult.Value = complete;
            _isBooleanTask.Value = true;
            return this;
        }

        public LevelTaskElement SetCountableTask(Sprite? icon, string count)
        {
            _taskIcon.Value = icon;
            _countResult.Value = count;
            _isBooleanTask.Value = false;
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
        result.ExtraCoins = 0;
        _showAd.Value = false;
        _currencies.Add(CurrencyTypeEnum.Soft, coins, GenericOperationSource.LevelCompletedAd);
        result.Earnings.SoftRewards.Add(coins, GenericOperationSource.LevelCompletedAd);
        CoreHub.SoundController.PlayUISound(UISoundType.Get);
    }

    [GameHotkey(InputActionType.NavBack)]
    public void ExitMenu()
    {
        if (IsStatesBusy)
            return;
        var blind = CoreHub.ShutterController.Get<LogoShutterNode>();
        CoreHub.States.Delayers.Add(() => blind.Activate(instant: false, autoClose: true));
        var result = GetState<LevelResultState>().Data;
        LetCoinsFly(result.Earnings.SoftRewards.Total);
        if (GetState<MainMenuState>().Data is { } menu)
            menu.RewardsToPresent = [.. result.Rewards.Items];
        var finished = _progress.LastCompleted.Value.Restaurant;
        var next = _progress.Current.Value.Restaurant;
        if (finished == next)
        {
            SwitchToMainMenu(addToStack: true);
            return;
        }
        OpenState<RestaurantsPreviewState>(new RestaurantsPreviewState.PreviewData(finished, next));
    }

    /// <summary>Lets the coins fly to their counter in the menu. They are the player's already.</summary>
    void LetCoinsFly(int coins)
    {
        var balance = _currencies.GetBalance(CurrencyTypeEnum.Soft);
        if (coins <= 0 || !CoreHub.FloatingHintManager.UICamera.IsAlive())
            return;
        var middle = CoreHub.FloatingHintManager.ViewportToScreen(new(0.5f, 0.5f, 0));
        var launch = new ParticleLaunchData(CurrencyTypeEnum.Soft, balance - coins, balance);
        var flight = _bursts.CreateOperationFromScreenPosition(launch, middle, FlightDelay);
        _bursts.ScheduleOperationBurst(flight);
        _bursts.CaptureOperationTarget(flight);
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
        var praise = PraiseFor(result).ToLocalizedString();
        _advice.ShowHint(new(praise, CharacterHintContext.HintOptionsEnum.HideImmediate)).AddTo(OnDeactivateDisposables);
        _level.Value = $"{result.Level.Level}";
        _restaurantIndex.Value = result.Level.Restaurant;
        _mainRewardCount.Value = result.Earnings.SoftRewards.Total;
        result.Earnings.SoftRewards.Changed
            .AddListener(change => { _mainRewardCount.Value = change.Total; })
            .AddTo(OnDeactivateDisposables);
        _extraCoins.Value = result.ExtraCoins;
        _showAd.Value = result.ExtraCoins > 0;
        ShowTasks(result);
        ShowPiggyBank(result.Level);
        _session.RestaurantSounds?.Play(RestaurantSoundCue.LevelWin);
        AnimateOpeningAsync(GetOnDeactivateCancellationToken()).Forget();
    }

    /// <summary>Lets the emblem and the rows come, but not before the pictures of the window are there, and it can be seen.</summary>
    async Task AnimateOpeningAsync(CancellationToken token)
    {
        await Wait.NextFrame(token);   // the window begins to open right after this
        await Wait.While(() => IsStillUnseen, token);
        _animateOpening.Invoke();
        foreach (var task in _tasks)
            task.Come();
    }

    LocKey PraiseFor(LevelResultState.LevelResult result) => _tables.LevelsJDB.GetNextNumber(result.Level) == result.Level
        ? LocKeys.UI.WindowLevelCompletedCloudMessageEnd   // there is no next level
        : VictoryWords.Find(_tables.LevelsJDB.NumberToLinearIndex(result.Level), result);

    /// <summary>Shows the coins that have been saved since the player was last in the menu.</summary>
    void ShowPiggyBank(LevelId level)
    {
        _isPiggyBankVisible.Value = _piggyBank.IsOpenIn(level) && _piggyBank.FindLot() != null;
        _piggyBankReward.Value = _piggyBank.PendingAmount;
        _isPiggyBankFull.Value = _piggyBank.StoredAmount >= _piggyBank.Max;
    }

    /// <summary>Whether the player has met what a bonus is for: orders that can be missed, and the bin.</summary>
    bool IsKnown(GenericOperationSource bonus, LevelId level) => bonus switch
    {
        GenericOperationSource.AllWishesCompletedBonus or GenericOperationSource.NoDropBonus =>
            _databases.CalendarEventsConfig.IsUnlocked(CalendarFeatureNames.InventoryDrop, level),
        _ => true,
    };

    void ShowTasks(LevelResultState.LevelResult result)
    {
        var (stats, earnings) = (result.Stats, result.Earnings);
        var icons = _databases.CommonIconsDB;
        var (targets, constraints) = (_databases.LevelTargetsDB, _databases.LevelConstraintsDB);
        var ordersFormat = stats.ServedWishes >= stats.BoundWishes ? _successCountFormat : _failCountFormat;
        Count(0, IconKind.Bucks, Targets.Bucks, earnings.Earned.Total, earnings.Possible.Total, GenericOperationSource.EarnedBucksBonus);
        Count(1, IconKind.Like, Targets.Likes, stats.Likes, stats.BoundWishes, GenericOperationSource.LikesBonus);
        Count(2, IconKind.Smile, Targets.Smiles, stats.Smiles, stats.SpawnedClients, GenericOperationSource.SmilesBonus);
        ShowConstraint(3, Constraints.MissOrderNotAllowed, GenericOperationSource.AllWishesCompletedBonus).SetCountableTask(
            constraints.GetIcon(Constraints.MissOrderNotAllowed, small: true),
            string.Format(ordersFormat, stats.ServedWishes, stats.BoundWishes));
        Check(4, Constraints.DropNotAllowed, stats.NoDrop, GenericOperationSource.NoDropBonus);
        Check(5, Constraints.FliesNotAllowed, stats.IsClean, GenericOperationSource.CleanRunBonus);
        for (var i = TaskCount; i < _tasks.Count; i++)
            _tasks[i].SetActive(false);
        // What a newcomer is paid for things that he has not met yet comes with his earnings, so that the lines add up to the total.
        _tasks[0].AddReward(_tasks.Where(static task => !task.IsListed).Sum(static task => task.Reward));
        _isShortList.Value = _tasks.Count(static task => task.IsListed) <= TasksOfShortList;

        void Count(int row, IconKind icon, Targets kind, int count, int total, GenericOperationSource source) => Show(row, source)
            .SetName(targets[kind]?.Description ?? default)
            .SetCountableTask(icons.GetSprite(icon), string.Format(_successCountFormat, count, total));

        void Check(int row, Constraints kind, bool isMet, GenericOperationSource source) =>
            ShowConstraint(row, kind, source).SetBooleanTask(constraints.GetIcon(kind, small: true), isMet);

        LevelTaskElement ShowConstraint(int row, Constraints kind, GenericOperationSource source) =>
            Show(row, source).SetName(constraints[kind]?.Description ?? default);

        LevelTaskElement Show(int row, GenericOperationSource source) => _tasks[row]
            .SetActive(true, IsKnown(source, result.Level))
            .SetShowDelay(_tasks.Take(row).Count(static task => task.IsListed) * ListElementShowDelayInSeconds)
            .SetReward(icons.GetSmallSprite(IconKind.Coin), earnings.SoftRewards.Get(source));
    }
}
