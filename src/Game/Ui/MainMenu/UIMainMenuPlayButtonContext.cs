using Binding;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Level;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>The button that leads into the next level. What the player has won for that level flies here.</summary>
public sealed class UIMainMenuPlayButtonContext : BaseUIContext
{
    [InjectMark] readonly GameSessionContext _session = null!;

    const float PunchDepth = -0.2f, PunchSeconds = 0.2f;

    readonly StringProperty _level = new("");
    readonly BoolProperty _isLevelAvailable = new(true), _playAllowed = new(true), _canPlay = new();
    readonly BoolProperty _hardMode = new(), _bonusMode = new();
    readonly TransformProperty _buttonObj = new();
    readonly CommandProperty _playFx = new();

    public void Play()
    {
        if (!IsStatesBusy)
            OpenBriefing();
    }

    /// <summary>Does the same for the play buttons of other windows.</summary>
    public void SimulateClick() => OpenBriefing();

    /// <summary>Leads to the next level from a window that stands in place of the menu, whatever other windows lie between them.</summary>
    public static void PlayFromWindow()
    {
        if (GetCurrentState() is MainMenuState)
            GetContext<UIMainMenuPlayButtonContext>().SimulateClick();
        else
            SwitchToMainMenu(addToStack: true, static _ => GetContext<UIMainMenuPlayButtonContext>().SimulateClick());
    }

    /// <summary>Where the button is, if it can be seen.</summary>
    public Vector3? GetPosition() =>
        _buttonObj.Value is { } button && button.IsAlive() && button.SceneObject.IsActive ? button.Position : null;

    /// <summary>Something has landed on the button.</summary>
    public void PlayCollectEffect()
    {
        _playFx.Invoke();
        if (_buttonObj.Value is not { } button || !button.IsAlive())
            return;
        Tween.Kill(button, complete: true);
        button.PunchScale(new(PunchDepth), PunchSeconds, vibrato: 10, elasticity: 1);
    }

    void OpenBriefing()
    {
        if (_canPlay.Value)
            LevelRestart.WithLife(static () => OpenState<BriefingState>());
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        var next = MainMenuState.OfferedLevel;
        ShowLevel();
        LocalizationService.LocaleChanged.Subscribe(_ => ShowLevel()).AddTo(OnDeactivateDisposables);
        var config = LevelState.ResolveLevelConfig(next);
        _isLevelAvailable.Value = config != null;
        _hardMode.Value = config is { Difficulty: DifficultyEnum.Hard };
        _bonusMode.Value = config is { IsBonus: true };
        _playAllowed.CombineLatest(_isLevelAvailable, static (isAllowed, isAvailable) => isAllowed && isAvailable)
            .Subscribe(canPlay => _canPlay.Value = canPlay)
            .AddTo(OnDeactivateDisposables);
        if (_session.IsInitialized)
            _session.GameFeatures.ObserveEnabled(GameFeature.MenuLevelStartButton)
                .Subscribe(isEnabled => _playAllowed.Value = isEnabled)
                .AddTo(OnDeactivateDisposables);

        void ShowLevel() => _level.Value = LocKeys.UI.WindowLevelBriefingLevel.Localize(next.Level);
    }
}
