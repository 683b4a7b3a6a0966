using Engine;

namespace Game.World;

/// <summary>A movement that can have a master. Then it has the period of its master, and moves only together with it.</summary>
public abstract class SyncScriptedAnimation : ScriptedAnimation
{
    [Authored] SyncScriptedAnimation? _masterAnimation = null;
    List<SyncScriptedAnimation>? _slaves;

    protected override bool ShouldAutoPlay => _masterAnimation == null;

    /// <summary>How long one round of the movement takes, in seconds.</summary>
    protected abstract float GetPeriod();

    /// <summary>Makes one round of the movement, which takes the given seconds.</summary>
    protected abstract Sequence BuildCycle(float period);

    /// <summary>Remembers how the object is before anything moves.</summary>
    protected virtual void CaptureStart() { }

    protected override void Prepare()
    {
        if (_masterAnimation != null)
            (_masterAnimation._slaves ??= []).Add(this);
        CaptureStart();
    }

    protected override Sequence BuildSequence()
    {
        var period = GetPeriod();
        var all = new Sequence().Insert(0, BuildCycle(period));
        foreach (var slave in _slaves ?? [])
            all.Insert(0, slave.BuildCycle(period));
        return all;
    }
}

/// <summary>A movement whose reach and period can differ from copy to copy.</summary>
public abstract class RandomizedScriptedAnimation : SyncScriptedAnimation
{
    [Authored] bool _randomValues = false;
    [Authored] float _amplitude = 1;
    [Authored] float _period = 10;   // seconds

    // The lowest and the highest value, for copies that differ.
    [Authored] Vector2 _amplitudeRandomLimits;
    [Authored] Vector2 _periodRandomLimits;
    float? _ownPeriod;

    protected override float GetPeriod() => _ownPeriod ??= _randomValues ? Between(_periodRandomLimits) : _period;

    protected float DrawAmplitude() => _randomValues ? Between(_amplitudeRandomLimits) : _amplitude;

    protected static float RandomSign() => Engine.Random.Value < 0.5f ? -1 : 1;

    static float Between(Vector2 limits) => Engine.Random.Range(limits.X, limits.Y);
}
