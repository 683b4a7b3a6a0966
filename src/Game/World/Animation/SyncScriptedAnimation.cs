using Engine;

namespace Game.World;

/// <summary>A movement that can keep time with another one: then it has the other one's period, and moves only with it.</summary>
public abstract class SyncScriptedAnimation : ScriptedAnimation
{
    [Authored] SyncScriptedAnimation? _masterAnimation = null;
    List<SyncScriptedAnimation>? _slaves;

    protected override bool ShouldAutoPlay => _masterAnimation == null;

    /// <summary>Seconds.</summary>
    protected abstract float GetPeriod();

    protected abstract Sequence BuildCycle(float period);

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

/// <summary>A movement of a certain size and period, both of which can differ from copy to copy.</summary>
public abstract class RandomizedScriptedAnimation : SyncScriptedAnimation
{
    [Authored] bool _randomValues = false;
    [Authored] float _amplitude = 1, _period = 10;

    /// <summary>Lowest and highest.</summary>
    [Authored] Vector2 _amplitudeRandomLimits, _periodRandomLimits;
    float? _ownPeriod;

    protected override float GetPeriod() => _ownPeriod ??= _randomValues ? Between(_periodRandomLimits) : _period;

    protected float DrawAmplitude() => _randomValues ? Between(_amplitudeRandomLimits) : _amplitude;

    protected static float RandomSign() => Engine.Random.Value < 0.5f ? -1 : 1;

    static float Between(Vector2 limits) => Engine.Random.Range(limits.X, limits.Y);
}
