using Engine;

namespace Game.World;

public enum AnimationTimeMode
{
    Scaled = 0,

    /// <summary>The animation goes on while the game is paused.</summary>
    Unscaled = 1,
}

/// <summary>
/// A small movement that never ends, such as that of a lamp or a leaf. It begins when its object appears, somewhere in the middle
/// unless content says otherwise.
/// </summary>
public abstract class ScriptedAnimation : Behaviour
{
    [Authored] AnimationTimeMode _updateType;
    [Authored] bool _randomizeStart = true;
    Sequence? _sequence;

    protected virtual bool ShouldAutoPlay => true;

    /// <summary>Remembers how the object is before anything moves.</summary>
    protected abstract void Prepare();

    /// <summary>Makes one round of the movement, which is then repeated.</summary>
    protected abstract Sequence BuildSequence();

    protected override void OnWake() => Prepare();

    protected override void OnStart()
    {
        if (!ShouldAutoPlay)
            return;
        _sequence = BuildSequence();
        _sequence
            .SetLoops(Tween.Endless)
            .SetUnscaled(_updateType == AnimationTimeMode.Unscaled)
            .SetTarget(this);
        if (_randomizeStart)
            _sequence.GoTo(Engine.Random.Range(0, _sequence.Length));
    }

    protected override void OnDestroy() => _sequence?.Kill();
}
