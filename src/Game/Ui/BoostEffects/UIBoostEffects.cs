using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Level;
using Game.Models;
using SVCore;

namespace Game.Ui;

/// <summary>
/// Shows how a boost is used: its icon flies to the middle of the screen, bursts, and pieces of it fly to those whom it helps.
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

    [InjectMark] readonly BoostsContext _boosts = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly GameEvents _events = null!;

    const float UnderlayDelay = 0.2f;   // seconds
    const float LongFlight = 0.2f;      // of the screen; shorter ones make no sound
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

    /// <summary>The middle of the screen, from where everything flies to its goals.</summary>
    public Vector3 CentralPosition => _centralPosition.Value!.Position;

    RectTransform Icon => (RectTransform)_boostIconTransform.Value!;

    /// <summary>A boost that has nothing to show works at once. So does one that is still being shown when the next one comes.</summary>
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
            _boostIcon.Value = _databases.BoostDB.TryGet(request.BoostType, out var boost) ? boost.Icon : null;
            await FlyToCentreAsync(request.Origin, own.Token);
            await effect.PlayAsync(this, own.Token);
        }
        finally
        {
            if (_running == own)
                End();
        }
    }

    /// <summary>Takes away the shade over the level.</summary>
    public void HideUnderlay() => _hasUnderlay.Value = false;

    /// <summary>Hides the icon, which has burst, and shows a new one where it came from.</summary>
    public void HideIcon()
    {
        _boostIcon.Value = null;
        _origin.Disposable = null;
    }

    public Task ShakeIconAsync(float seconds, CancellationToken token) =>
        Icon.ShakeRotation(new(0, 0, 5), seconds, vibrato: 100, randomness: 180, fadeOut: false).SetUnscaled().ToTask(token);

    public void PlayExplosion(ExplosionType type)
    {
        _events.OnInGameBoostExplosion.Invoke();
        if (_explosions.Find(one => one.Type == type) is not { } explosion)
            return;
        explosion.Particles?.Play();
        CoreHub.SoundController.Play2DSound(explosion.Sound);
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        OnDeactivateDisposables.Add(_boosts.RegisterEffectsPlayer(this));
    }

    /// <summary>Locks the input again, for a lesson that ends meanwhile frees it: the one that asked for this boost, for example.</summary>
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
        icon.Position = start;
        icon.SizeDelta = source?.Size ?? _usualIconSize;
        icon.SizeTo(centre.Rect.Size, _boostFlightDuration).SetEase(Ease.OutBack).SetUnscaled();
        var path = new CurvePiece(end, start with { Y = (start.Y + end.Y) / 2 }, new((start.X + end.X) / 2, end.Y, start.Z));
        var flight = icon.MoveAlong(_boostFlightDuration, path).SetEase(Ease.OutSine).SetUnscaled();
        await Wait.UnscaledSeconds(Math.Min(UnderlayDelay, _boostFlightDuration), token);
        _hasUnderlay.Value = true;
        await flight.ToTask(token);
    }
}
