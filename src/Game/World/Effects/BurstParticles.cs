using System.Buffers;
using Engine;
using Game.Models;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Lets icons burst out of a place and fly to a counter, which counts up as they land. Each icon is steered in every frame, so that
/// it arrives in time wherever the counter has moved.
/// </summary>
public sealed class BurstParticles : Behaviour
{
    const int MostParticles = 50;

    /// <summary>Seconds between the arrival of an icon and the end of its life.</summary>
    public float MoveAheadTime = 0.1f;

    [Authored] ParticleSystem _beginSystem = null!;
    [Authored] ParticleSystem _burstSystem = null!;
    [Authored] ParticleSystem? _endSystem = null;
    readonly AsyncTaskGate _launchLock = new(AsyncTaskGate.Mode.Exception);
    IDisposable? _light;
    float _startSize;

    /// <summary>True while no other flight can begin here.</summary>
    public bool IsBusy => IsUIShouldBeLocked || _launchLock.IsBusy;

    /// <summary>True from when somebody has taken this for a flight until nothing of the flight is seen any more.</summary>
    public bool IsUIShouldBeLocked { get; private set; }

    /// <summary>The present flight or, when nothing flies, the last one.</summary>
    public ParticleLaunchOperation? LastOperation { get; private set; }

    public void SetBusy(bool isBusy) => IsUIShouldBeLocked = isBusy;

    /// <summary>Lets the icons of a flight burst out and fly. Ends when the last icon has landed.</summary>
    public Task LaunchAsync(ParticleLaunchOperation operation, Sprite? icon, IScreenWorldConvertor convertor, IParticleTarget? destination)
    {
        _launchLock.ThrowIfBusy();
        LastOperation = operation;
        return _launchLock.Run(() => FlyAsync(new(operation, convertor, destination), icon));
    }

    /// <summary>How many icons a flight has: one for each unit, but no more than can be told apart.</summary>
    public static int EstimateParticlesCount(ParticleLaunchOperation operation) =>
        (int)Math.Clamp(operation.FinalTargetValue - operation.InitialTargetValue, 1, MostParticles);

    /// <summary>Ends when the effect of the landing has vanished.</summary>
    public Task Release() => Wait.Until(() => !_endSystem.IsAlive() || !_endSystem.IsRunning());

    /// <summary>Knows where on the screen a flight begins and ends. Both places may move while icons are in the air.</summary>
    readonly record struct Course(ParticleLaunchOperation Operation, IScreenWorldConvertor Convertor, IParticleTarget? Destination)
    {
        bool IsCustom => Operation.CustomScreenCoords != default;

        Vector3? Counter => Destination?.Transform is { } counter && counter.IsAlive() ? Convertor.TransformToScreen(counter) : null;

        public Vector3 Source
        {
            get
            {
                if (IsCustom)
                    return Operation.CustomScreenCoords.From;
                var options = Operation.FlyingOptions;
                if (options.InvertedTarget != null && Counter is { } counter)
                    return counter;
                return options.SourceViewportPosition;
            }
        }

        /// <summary>Where icons land. When that is gone they gather where they came from.</summary>
        public Vector3 Goal
        {
            get
            {
                if (IsCustom)
                    return Operation.CustomScreenCoords.To;
                if (Operation.FlyingOptions.InvertedTarget is not { } inverted)
                    return Counter ?? Source;
                return inverted.IsAlive() ? Convertor.TransformToScreen(inverted) : Source;
            }
        }
    }

    async Task FlyAsync(Course course, Sprite? icon)
    {
        var operation = course.Operation;
        var count = EstimateParticlesCount(operation);
        Burst(course, icon, count);
        var particles = ArrayPool<Particle>.Shared.Rent(count);
        try
        {
            for (var flying = count; flying > 0;)
            {
                await Wait.NextFrame();
                if (!_burstSystem.IsAlive())
                    return;
                var left = Math.Min(_burstSystem.GetParticles(particles), flying);
                Steer(particles.AsSpan(0, left), course.Goal);
                _burstSystem.SetParticles(particles.AsSpan(0, left));
                for (; flying > left; flying--)
                    Land(course, isFirst: flying == count);
                var landed = 1 - (double)flying / count;
                var gain = operation.FinalTargetValue - operation.InitialTargetValue;
                course.Destination?.SetValue(operation.InitialTargetValue + (long)(gain * landed));
            }
        }
        finally
        {
            ArrayPool<Particle>.Shared.Return(particles);
        }
    }

    void Burst(Course course, Sprite? icon, int count)
    {
        var operation = course.Operation;
        SceneObject.SetActive(true);
        if (operation.Has(ParticleLaunchOperationFlags.Highlight))
            _light = Highlighter.Hold(SceneObject, isDark: false);
        SetTimeScaleMode(isUnscaled: !operation.Has(ParticleLaunchOperationFlags.ScaledTime));
        SetImage(icon, operation.SpriteOptions.SpriteScale);
        PlaySound(UISoundType.ParticleMove);
        _beginSystem.Transform.Position = _burstSystem.Transform.Position = course.Source;
        _beginSystem.Play();
        _burstSystem.Emit(count);
    }

    /// <summary>Moves icons towards their goal. The older an icon is, the stronger it is drawn there.</summary>
    void Steer(Span<Particle> particles, Vector3 goal)
    {
        var seconds = _burstSystem.Main.UseUnscaledTime ? Time.UnscaledDelta : Time.Delta;
        if (seconds <= 0)
            return;
        var at = new Vector2(goal.X, goal.Y);
        foreach (ref var particle in particles)
        {
            var pull = Phase.EaseInOutCubic(0, 1, particle.Age);
            var timeLeft = Math.Max(particle.RemainingLifetime - MoveAheadTime, seconds);
            particle.Position += pull * seconds * (at - particle.Position) / timeLeft;
        }
    }

    void Land(Course course, bool isFirst)
    {
        PlaySound(UISoundType.ParticleEnd);
        if (!course.Operation.Has(ParticleLaunchOperationFlags.VibroMuted))
            CoreHub.Events.OnUIParticleArrived.Invoke();
        if (!isFirst)
            return;
        course.Destination?.HandleFirstParticle();
        if (!_endSystem.IsAlive())
            return;
        _endSystem.Transform.Position = course.Goal;
        _endSystem.Play();
    }

    void PlaySound(UISoundType sound)
    {
        if (LastOperation?.Has(ParticleLaunchOperationFlags.SoundMuted) == false)
            SoundController.Instance?.PlayUISound(sound);
    }

    /// <summary>Chooses the picture of the icons. Its longer side gets the size that the template has.</summary>
    void SetImage(Sprite? icon, float scale)
    {
        var size = _startSize * (scale > 0 ? scale : 1);
        var shape = icon?.Size ?? Vector2.One;
        _burstSystem.Sprite = icon;
        var main = _burstSystem.Main;
        main.SeparateSizes = true;
        main.StartSizeXMultiplier = size * Math.Min(1, shape.X / shape.Y);
        main.StartSizeYMultiplier = size * Math.Min(1, shape.Y / shape.X);
    }

    void SetTimeScaleMode(bool isUnscaled)
    {
        foreach (var system in GetAllInChildren<ParticleSystem>(includeInactive: true))
            system.Main.UseUnscaledTime = isUnscaled;
    }

    protected override void OnDisable()
    {
        _light?.Dispose();
        _light = null;
    }

    protected override void OnWake() => _startSize = _burstSystem.Main.StartSizeXMultiplier;
}
