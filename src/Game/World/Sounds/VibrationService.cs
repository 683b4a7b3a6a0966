using System.Globalization;
using System.Text;
using Engine;
using Game.Clients;
using Game.Level;
using GameModels;
using Services.Haptics;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.World;

/// <summary>
/// Lets the controller vibrate when something happens in the game, unless the player has switched that off. The service listens by
/// itself, so that nobody has to call it.
/// </summary>
public sealed class VibrationService : ServiceNode
{
    const double UIQuietSeconds = 0.2;

    readonly Dictionary<HapticType, HapticPreset> _presets = [];
    readonly ReactiveValue<bool> _isEnabled = new();
    readonly HapticController _controller = new();
    HapticType _playing = HapticType.None;
    double _uiQuietUntil;

    /// <summary>True when the player wants vibrations.</summary>
    public IReadOnlyReactiveValue<bool> IsEnabled => _isEnabled;

    /// <summary>Plays a vibration in place of the present one.</summary>
    /// <param name="restart">True when the vibration begins anew if it is being played already.</param>
    public void Play(HapticType type, bool restart = false)
    {
        if (type == HapticType.None || CoreHub.ShutterController.Phase > 0.5f || !HapticController.IsSupported || !_isEnabled.Value)
            return;
        if (!_presets.TryGetValue(type, out var preset))
        {
            Prod.LogError($"No data for preset type {type}. Did you forget to add data to VibrationSettings?", this);
            return;
        }
        if (type != _playing || restart)
            Stop();
        _playing = type;
        _controller.Load(preset.Pattern);
        _controller.IsLooping = false;
        _controller.Play();
    }

    public void Stop()
    {
        _playing = HapticType.None;
        _controller.Stop();
    }

    public bool IsPlaying(HapticType type) => _controller.IsPlaying && _playing == type;

    public override void Tick(float delta, float unscaledDelta) => _controller.Tick();

    protected override void OnConstruct()
    {
        if (VibrationSettings.Instance is not { } settings)
            return;
        foreach (var preset in settings.Presets)
            _presets.TryAdd(preset.HapticType, Prepare(preset, settings.PatternTemplate));
    }

    static HapticPreset Prepare(VibrationPresetSettings preset, string template)
    {
        var pattern = HapticPatternBuilder.BuildEnvelope(preset, template, NumberFormatInfo.InvariantInfo);
        float[] timings = [.. preset.Android.ConvertAll(static point => point.Time)];
        return new(preset.HapticType, preset.PlayAsCustom, Encoding.UTF8.GetBytes(pattern), timings);
    }

    protected override Task OnActivate()
    {
        ListenAsync().Forget();
        return Task.CompletedTask;
    }

    protected override Task OnDeactivate()
    {
        Stop();
        return Task.CompletedTask;
    }

    /// <summary>Waits for the game, which begins after the services, and then listens to it.</summary>
    async Task ListenAsync()
    {
        await Wait.Until(static () => GameEvents.Running != null && CoreHub.Models != null, ActiveToken);
        FollowSetting();
        FollowInterface(CoreHub.Events, GameEvents.Running!);
        FollowGame(GameEvents.Running!);
    }

    void FollowSetting()
    {
        var isOff = CoreHub.Models.Get<SystemModel>().VibrationOff;
        _isEnabled.Value = !isOff;
        isOff.Subscribe(off =>
        {
            if (_isEnabled.Value == !off)
                return;
            _isEnabled.Value = !off;
            Play(VibrationEventPresets.VibrationEnabled);   // so that the player feels what he has switched on
        }).AddTo(ActiveBag);
    }

    void FollowInterface(CoreEvents core, GameEvents game)
    {
        core.OnButtonClicked.AddListener(PlayUIInteraction).AddTo(ActiveBag);
        core.OnWindowClosed.AddListener(PlayUIInteraction).AddTo(ActiveBag);
        game.OnCharacterDialog.AddListener(PlayUIInteraction).AddTo(ActiveBag);
        core.OnUIParticleArrived.AddListener(() => Play(VibrationEventPresets.UIParticleArrived)).AddTo(ActiveBag);
    }

    void FollowGame(GameEvents game)
    {
        foreach (var (moment, preset) in ((NamedEvent, HapticType)[])
        [
            (game.OnLevelFailedWarning, VibrationEventPresets.LevelFailed),
            (game.OnChestLanded, VibrationEventPresets.ChestLanded),
            (game.OnChestOpen, VibrationEventPresets.ChestOpen),
            (game.OnChestUnpacked, VibrationEventPresets.ChestUnpacked),
            (game.OnDeliveryUnpacked, VibrationEventPresets.DeliveryUnpacked),
            (game.OnDeliveryLanded, VibrationEventPresets.DeliveryLanded),
            (game.OnEquipmentUpgradeExplosion, VibrationEventPresets.EquipmentUpgradeExplosion),
            (game.OnBattlepassRewardUnlocked, VibrationEventPresets.BattlepassRewardUnlocked),
            (game.OnBattlepassTierReached, VibrationEventPresets.BattlepassTierReached),
            (game.OnCollectableTierReached, VibrationEventPresets.CollectableTierReached),
            (game.OnCollectableRewardPresented, VibrationEventPresets.CollectableRewardPresented),
            (game.OnInGameBoostExplosion, VibrationEventPresets.InGameBoostExplosion),
            (game.OnRatingPositionChanged, VibrationEventPresets.RatingPositionChanged),
            (game.OnRatingPositionFinalized, VibrationEventPresets.RatingPositionFinalized),
        ])
            moment.AddListener(() => Play(preset)).AddTo(ActiveBag);
        game.OnLevelCompleted.AddListener(result =>
        {
            if (result.IsCompleted)
                Play(VibrationEventPresets.LevelWon);
        }).AddTo(ActiveBag);
        game.OnClientWishCompleted.AddListener(served =>
        {
            if (served.Wish is { IsAuxiliary: false, Result.Outcome: WishStep.Outcome.Success })
                Play(VibrationEventPresets.WishCompleted);
        }).AddTo(ActiveBag);
    }

    /// <summary>Plays the vibration of a click, but only once when the click also closes a window or goes on in a dialog.</summary>
    void PlayUIInteraction()
    {
        if (Time.UnscaledNow < _uiQuietUntil)
            return;
        _uiQuietUntil = Time.UnscaledNow + UIQuietSeconds;
        Play(VibrationEventPresets.UIInteraction);
    }
}
