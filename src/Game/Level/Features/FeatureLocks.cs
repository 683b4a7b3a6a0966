using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Varnholt.Tools.EnumExtensions;

namespace Game.Level;

/// <summary>
/// Switches for features, each of which anybody can hold down. A feature is on while nobody holds it. An owner holds a feature
/// once, however often he asks.
/// </summary>
public class FeatureLocks<TFeature> : IDisposable where TFeature : struct, Enum
{
    readonly List<Hold> _holds = [];
    readonly ReactiveValue<bool>[] _flags =
        [.. Enumerable.Range(0, EnumTools<TFeature>.MaxValueAsInt + 1).Select(static _ => new ReactiveValue<bool>(true))];
    readonly IDisposable _updates;

    public FeatureLocks() => _updates = FrameStreams.EveryUpdate.Subscribe(_ => Tick());

    /// <param name="Left">Seconds until the hold ends by itself; 0 when it lasts until it is released.</param>
    readonly record struct Hold(TFeature Feature, object Owner, float Left);

    public bool IsEnabled(TFeature feature) => FlagOf(feature).Value;

    /// <summary>Tells whether a feature is on, at once and with every change.</summary>
    public IReadOnlyReactiveValue<bool> ObserveEnabled(TFeature feature) => FlagOf(feature);

    /// <summary>Switches features off until the result is disposed, or the owner calls <see cref="Unlock"/>.</summary>
    /// <param name="owner">Who holds them; this object itself when it is null.</param>
    public IDisposable Lock(object? owner, params TFeature[] features)
    {
        foreach (var feature in features)
            Take(owner, feature, 0);
        return Disposable.Create(() => Unlock(owner, features));
    }

    /// <inheritdoc cref="Lock(object, TFeature[])"/>
    /// <param name="seconds">Seconds of real time after which the hold ends by itself; 0 for never.</param>
    public IDisposable Lock(object? owner, TFeature feature, float seconds)
    {
        Take(owner, feature, seconds);
        return Disposable.Create(() => Unlock(owner, feature));
    }

    public void Unlock(object? owner, params TFeature[] features)
    {
        foreach (var feature in features)
        {
            var at = Find(owner ?? this, feature);
            if (at >= 0)
                _holds.RemoveAt(at);
            FlagOf(feature).Value = !_holds.Exists(hold => Is(hold.Feature, feature));
        }
    }

    public void UnlockAll(object? owner) => Unlock(owner, EnumTools<TFeature>.Values);

    /// <summary>Counts timed holds down. At most one ends in a frame.</summary>
    public void Tick()
    {
        for (var i = 0; i < _holds.Count; i++)
        {
            var hold = _holds[i];
            if (hold.Left <= 0)
                continue;
            var left = hold.Left - Time.UnscaledDelta;
            if (left <= 0)
            {
                Unlock(hold.Owner, hold.Feature);
                return;
            }
            _holds[i] = hold with { Left = left };
        }
    }

    /// <summary>Ends the counting. Features that are held stay off.</summary>
    public void Dispose() => _updates.Dispose();

    void Take(object? owner, TFeature feature, float seconds)
    {
        owner ??= this;
        var at = Find(owner, feature);
        if (at < 0)
            _holds.Add(new(feature, owner, seconds));
        else
            _holds[at] = _holds[at] with { Left = Math.Max(_holds[at].Left, seconds) };
        FlagOf(feature).Value = false;
    }

    int Find(object owner, TFeature feature) => _holds.FindIndex(hold => ReferenceEquals(hold.Owner, owner) && Is(hold.Feature, feature));

    static bool Is(TFeature a, TFeature b) => EqualityComparer<TFeature>.Default.Equals(a, b);

    ReactiveValue<bool> FlagOf(TFeature feature) => _flags[EnumTools<TFeature>.To<int>(feature)];
}
