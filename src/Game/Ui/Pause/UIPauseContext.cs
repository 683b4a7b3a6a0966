using Binding;
using Game.Boosts;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>The ways out of a pause: back into the level, to its beginning, or home.</summary>
public sealed class UIPauseContext : ReturningContext
{
    [InjectMark] readonly BoostsContext _boostsContext = null!;
    [InjectMark] readonly BoostsModel _boostsModel = null!;
    [InjectMark] readonly CandyEventModel _sweets = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    readonly StringProperty _currentLevel = new("");
    readonly LocalizedStringProperty _tip = new();
    readonly BoolProperty _exitEnabled = new(true), _restartEnabled = new(true);
    readonly BoolProperty _isFullLayout = new();
    readonly ListProperty<BoostElement> _boosts = new();

    public sealed class BoostElement : BaseListElementData
    {
        readonly BoolProperty _isVisible = new(), _isUnlocked = new();
        readonly LocalizedStringProperty _name = new(), _description = new();
        readonly IntProperty _count = new();
        readonly SpriteProperty _sprite = new();
        readonly StringProperty _countText = new("0");

        public void Show(BaseBoostConfig config, bool isUnlocked)
        {
            _name.Value = config.LocalizedName;
            _description.Value = config.LocalizedDescription;
            _sprite.Value = config.Icon;
            _isUnlocked.Value = isUnlocked;
            _isVisible.Value = true;
        }

        public void SetCount(int count)
        {
            _count.Value = count;
            _countText.Value = StringTools.NumToOneSignStringOverflow(count);
        }

        public void Hide() => _isVisible.Value = false;
    }

    [GameHotkey(InputActionType.Pause)]
    void Resume()
    {
        if (CoreHub.States.Current is PauseState)   // and not a question over it
            Back();
    }

    /// <summary>Begins the level anew when the player has confirmed it. If he has just won, he sees that instead.</summary>
    public void Restart()
    {
        if (IsStatesBusy)
            return;
        if (_session.Session is { IsWon: true })
            Leave();
        else
            Ask(CostsLife ? LocKeys.UI.WindowRestartMessage : LocKeys.UI.WindowRestartMessageFree, RestartWithLife);
    }

    /// <summary>Leaves the level. The player is asked first when he would lose something.</summary>
    public void ExitMenu()
    {
        if (IsStatesBusy)
            return;
        if (IsTry || _session.Session is { IsWon: true } || !(CostsLife || CostsSweets))
            Leave();
        else
            Ask(CostsLife ? LocKeys.UI.WindowExitMessage : LocKeys.UI.WindowExitMessageFree, Leave);
    }

    /// <summary>True when somebody who makes levels tries this one out.</summary>
    static bool IsTry => GetState<LevelState>()?.Data is { HasConfigOverride: true };

    static bool CostsLife => LevelState.CurrentLevel >= PlayerModel.LivesFromLevel;

    bool CostsSweets => _sweets.WinStreak.Value > 0;

    void Ask(LocKey question, Action onYes)
    {
        var message = question.Localize();
        if (CostsSweets)
            message += " " + LocKeys.UI.WindowExitSweets.Localize();
        OpenState<CustomDialogState>(new CustomDialogState.DialogData(message,
        [
            new(IsPrimary: true, LocKeys.Common.No.Localize(), CloseOnClick: true, null),
            new(IsPrimary: false, LocKeys.Common.Yes.Localize(), CloseOnClick: false, onYes, IsCostly: true),
        ], pauseGame: true, place: CustomDialogState.Place.High));
    }

    void RestartWithLife() => LevelRestart.WithLife(RestartLevel, lives: 2);

    void RestartLevel()
    {
        _session.FinishLevel(nameof(UIPauseContext), LevelEndReason.UserRestart);
        LevelRestart.ThroughBriefing();
    }

    void Leave()
    {
        var isTry = IsTry;
        _session.FinishLevel(nameof(UIPauseContext), isTry ? LevelEndReason.SystemFallback : LevelEndReason.UserExit);
        if (isTry)
            SwitchToMainMenu(addToStack: true);   // there is no result to show
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _tip.Value = CoreHub.LoadingScreen.NextHint();
        _currentLevel.Value = LocKeys.UI.WindowLevelBriefingLevel.Localize(_session.LevelConfig?.Number.Level ?? 1);
        ShowBoosts(LevelState.CurrentLevel);
        if (!_session.IsInitialized)
            return;
        _session.GameFeatures.ObserveEnabled(GameFeature.LevelQuitButton)
            .Subscribe(isEnabled => _exitEnabled.Value = _restartEnabled.Value = isEnabled)
            .AddTo(OnDeactivateDisposables);
    }

    /// <summary>Lists the boosts that are open, then those that open later. Before the first is open, the window is short.</summary>
    void ShowBoosts(LevelId level)
    {
        var boosts = new List<(BaseBoostConfig Config, bool IsUnlocked)>();
        foreach (var config in _databases.BoostDB)
        {
            if (config.Stage != BoostStage.InGame)
                continue;
            if (_boostsContext.IsOpenIn(level, config.BoostType))
                boosts.Insert(0, (config, true));
            else
                boosts.Add((config, false));
        }
        _isFullLayout.Value = boosts.Exists(static boost => boost.IsUnlocked);
        if (!_isFullLayout.Value)
            return;
        while (_boosts.Count < boosts.Count)
            _boosts.Add(new());
        for (var i = 0; i < _boosts.Count; i++)
        {
            if (i < boosts.Count)
                Follow(_boosts[i], boosts[i].Config, boosts[i].IsUnlocked);
            else
                _boosts[i].Hide();
        }
    }

    void Follow(BoostElement element, BaseBoostConfig config, bool isUnlocked)
    {
        element.Show(config, isUnlocked);
        _boostsModel.ObserveState(config.BoostType).Subscribe(state => element.SetCount(state.Left)).AddTo(OnDeactivateDisposables);
    }
}
