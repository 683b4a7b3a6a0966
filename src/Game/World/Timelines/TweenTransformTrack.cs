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
    /// <summary>Without a start it stands at the end all the time.</summary>
    public Transform? StartTarget;
    public Transform EndTarget = null!;
    public Vector3 StartOffset, EndOffset;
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
            var clip = (TweenTransformClip)input.Behaviour;
            var end = clip.EndTarget.Position + clip.EndOffset;
            var position = clip.StartTarget == null ? end : Vector3.Lerp(clip.StartTarget.Position + clip.StartOffset, end, Math.Clamp(clip.Curve.Evaluate(input.Phase), 0, 1));
            transform.Position = position with { Z = transform.Position.Z };
        }
    }
}
