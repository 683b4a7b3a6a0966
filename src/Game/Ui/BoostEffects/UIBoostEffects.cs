using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Startup;
using SVCore;

namespace Game.Ui;

/// <summary>
/// Shows in the middle of the level how a boost is used: its icon flies there, bursts, and what comes out of it flies to whom it helps.
/// Meanwhile time stands still. The boost itself begins to work afterwards.
/// </summary>
public sealed class UIBoostEffects : BaseUIContext, IBoostEffectsPlayer
{
    public enum ExplosionType
    {
        None = 0,
        Wow = 1,
        Bubbles = 2,
        Food = 3,
        Frost = 4,
        Charge = 5,
    }

    [Authored]
    public sealed class Explosion
    {
        [Authored] public ExplosionType Type;
        [Authored] public EventReference Sound;
        [Authored] public ParticleSystem? Particles = null;
    }

    const float UnderlayDelay = 0.2f, LongFlight = 0.2f;   // seconds; a part of the screen
    static readonly Vector2 _usualIconSize = new(100);

    [Authored] float _boostFlightDuration = 1;   // seconds
    [Authored] EventReference _flightSound = default;
    [Authored] List<Explosion> _explosions = [];
    [Authored] PatienceRefillEffect _patienceRefillEffect = new();
    [Authored] InstantCleanupEffect _instantCleanupEffect = new();
    [Authored] UniversalDishEffect _universalDishEffect = new();
    [Authored] ClientsFreezeEffect _clientsFreezeEffect = new();

    readonly BoolProperty _hasUnderlay = new();
    readonly SpriteProperty _boostIcon = new();
    readonly TransformProperty _boostIconTransform = new(), _centralPosition = new();
    readonly SerialDisposable _origin = new();   // whose icon is away
    CancellationTokenSource? _running;

    public bool IsPlaying => _running != null;

    /// <summary>From here everything flies to its goals.</summary>
    public Vector3 CentralPosition => _centralPosition.Value!.Position;

    RectTransform Icon => (RectTransform)_boostIconTransform.Value!;

    /// <summary>A boost that has nothing to show works at once. Of two the later one is shown, and the first works at once.</summary>
    public async Task PlayAsync(BoostUseRequest request, CancellationToken token)
    {
        if (FindEffect(request.BoostType) is not { } effect)
            return;
        using var own = CancellationTokenSource.CreateLinkedTokenSource(token, GetOnDeactivateCancellationToken());
        var former = _running;
        _running = own;
        former?.Cancel();
        _origin.Disposable = request.Origin?.CaptureIcon();
        try
        {
            CoreHub.PauseManager.Pause(this, forceSingleRefCounter: true);
            CoreHub.SoundController.SetPreset(SoundPreset.FullscreenEffect);
            InputLockFilter.Allow(SceneObject);
            _boostIcon.Value = GetContext<DatabasesContext>().BoostDB.TryGet(request.BoostType, out var boost) ? boost.Icon : null;
            await FlyToCentreAsync(request.Origin, own.Token);
            await effect.PlayAsync(this, own.Token);
        }
        finally
        {
            if (_running == own)
                End();
        }
    }

    /// <summary>The level is light again.</summary>
    public void HideUnderlay() => _hasUnderlay.Value = false;

    /// <summary>The icon has burst, and there is a new one where it came from.</summary>
    public void HideIcon() => (_boostIcon.Value, _origin.Disposable) = (null, null);

    public Task ShakeIconAsync(float seconds, CancellationToken token) =>
        Icon.ShakeRotation(new(0, 0, 5), seconds, vibrato: 100, randomness: 180, fadeOut: false).SetUnscaled().ToTask(token);

    public void PlayExplosion(ExplosionType type)
    {
        StartState.Running?.Events.OnInGameBoostExplosion.Invoke();
        if (_explosions.Find(one => one.Type == type) is not { } explosion)
            return;
        explosion.Particles?.Play();
        CoreHub.SoundController.Play2DSound(explosion.Sound);
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        OnDeactivateDisposables.Add(GetContext<BoostsContext>().RegisterEffectsPlayer(this));
    }

    /// <summary>A lesson that ends meanwhile, such as the one that asked for this boost, frees all input.</summary>
    protected override void OnUpdate()
    {
        if (IsPlaying)
            InputLockFilter.Allow(SceneObject);
    }

    void End()
    {
        _running = null;
        HideIcon();
        HideUnderlay();
        InputLockFilter.Disallow(SceneObject);
        CoreHub.PauseManager.Unpause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Normal);
    }

    BoostEffect? FindEffect(BoostTypeEnum type) => type switch
    {
        BoostTypeEnum.RefillPatience => _patienceRefillEffect,
        BoostTypeEnum.InstantCleanup => _instantCleanupEffect,
        BoostTypeEnum.UniversalDish => _universalDishEffect,
        BoostTypeEnum.FreezeClients => _clientsFreezeEffect,
        _ => null,
    };

    async Task FlyToCentreAsync(IBoostSourceView? source, CancellationToken token)
    {
        var (icon, centre) = (Icon, (RectTransform)_centralPosition.Value!);
        var (start, end) = (source?.Position ?? centre.Position, centre.Position);
        var screen = CoreHub.FloatingHintManager;
        if (Vector3.Distance(screen.ScreenToViewport(start), screen.ScreenToViewport(end)) > LongFlight)
            CoreHub.SoundController.Play2DSound(_flightSound);
        Tween.Kill(icon);
        (icon.Position, icon.SizeDelta) = (start, source?.Size ?? _usualIconSize);
        icon.SizeTo(centre.Rect.Size, _boostFlightDuration).SetEase(Ease.OutBack).SetUnscaled();
        var flight = icon.MoveAlong(_boostFlightDuration, new CurvePiece(end, start with { Y = (start.Y + end.Y) / 2 }, new((start.X + end.X) / 2, end.Y, start.Z))).SetEase(Ease.OutSine).SetUnscaled();
        await Wait.UnscaledSeconds(Math.Min(UnderlayDelay, _boostFlightDuration), token);
        _hasUnderlay.Value = true;
        await flight.ToTask(token);
    }
}
