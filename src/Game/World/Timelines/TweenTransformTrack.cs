/*
 * Moves the bound transform in X and Y along the straight way between two other objects while a
 * timeline clip runs. The track supplies one mixer for its clips, and each clip hands itself over
 * as its behaviour, which the mixer casts back. Positions are read again on every Process call, so
 * targets that move are followed.
 */
using Engine;

namespace Game.World;

/// <summary>Moves something from one object to another.</summary>
[Authored]
public sealed class TweenTransformTrack : TimelineTrack
{
    protected override Type BoundType => typeof(Transform);

    protected override TimelineMixer CreateMixer(int inputCount) => new CurveMoveBehaviour();
}

[Authored]
public sealed class TweenTransformClip : TimelineClip
{
    /// <summary>The object at which the way begins. Without one, the bound object stands at the end all the time.</summary>
    public Transform? StartTarget;
    public Transform EndTarget = null!;
    public Vector3 StartOffset;
    public Vector3 EndOffset;
    public AnimationCurve Curve = AnimationCurve.EaseInOut(0, 0, 1, 1);

    protected override object CreateBehaviour() => this;
}

sealed class CurveMoveBehaviour : TimelineMixer
{
    public override void Process(EngineObject? bound, ReadOnlySpan<TimelineInput> inputs)
    {
        if (bound is not Transform transform)
            return;
        foreach (var input in inputs)
        {
            if (input.Weight <= 0)
                continue;
            var position = PlaceAt(input.Phase, (TweenTransformClip)input.Behaviour);
            // Z is kept, so the move leaves the depth alone. Inputs do not blend: the last one
            // with weight decides.
            transform.Position = position with { Z = transform.Position.Z };
        }
    }

    static Vector3 PlaceAt(float phase, TweenTransformClip clip)
    {
        var end = clip.EndTarget.Position + clip.EndOffset;
        if (clip.StartTarget == null)
            return end;
        // A curve value of 1.2 counts as 1, so the object does not overshoot its end.
        var way = Math.Clamp(clip.Curve.Evaluate(phase), 0, 1);
        return Vector3.Lerp(clip.StartTarget.Position + clip.StartOffset, end, way);
    }
}
