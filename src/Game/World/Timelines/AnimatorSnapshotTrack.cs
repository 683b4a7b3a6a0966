using Engine;

namespace Game.World;

/// <summary>Sets parameters of an animator at certain moments.</summary>
[Authored]
public sealed class AnimatorSnapshotTrack : TimelineTrack
{
    protected override Type BoundType => typeof(Animator);

    protected override TimelineMixer CreateMixer(int inputCount) => new AnimatorSnapshotMixer();
}

/// <summary>A moment of the track. Its parameters are set once, when it begins.</summary>
[Authored]
public sealed class AnimatorSnapshotClip : TimelineClip
{
    public AnimatorSnapshotParameter[] Parameters = [];

    protected override object CreateBehaviour() => this;
}

[Authored]
public sealed class AnimatorSnapshotParameter
{
    public enum ParameterKind { Trigger = 0, Bool = 1, Int = 2, Float = 3 }

    public ParameterKind Type;
    public string Name = "";
    public bool BoolValue;
    public int IntValue;
    public float FloatValue;

    public void Apply(Animator animator)
    {
        switch (Type)
        {
            case ParameterKind.Trigger:
                animator.SetTrigger(Name);
                break;
            case ParameterKind.Bool:
                animator.SetBool(Name, BoolValue);
                break;
            case ParameterKind.Int:
                animator.SetInteger(Name, IntValue);
                break;
            case ParameterKind.Float:
                animator.SetFloat(Name, FloatValue);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(Type), Type, $"The parameter {Name} is of no known kind.");
        }
    }
}

sealed class AnimatorSnapshotMixer : TimelineMixer
{
    AnimatorSnapshotClip? _applied;

    public override void Process(EngineObject? bound, ReadOnlySpan<TimelineInput> inputs)
    {
        if (bound is not Animator animator)
            return;
        AnimatorSnapshotClip? active = null;
        for (var i = 0; i < inputs.Length && active == null; i++)
            if (inputs[i].Weight > 0)
                active = (AnimatorSnapshotClip)inputs[i].Behaviour;
        if (active == _applied)
            return;
        _applied = active;
        foreach (var parameter in active?.Parameters ?? [])
            parameter.Apply(animator);
    }
}
