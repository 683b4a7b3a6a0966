namespace Engine;

public enum ParameterType
{
    Float,
    Int,
    Bool,

    /// <summary>A flag that is set once, and used up by the first transition that asks for it.</summary>
    Trigger,
}

public sealed record AnimatorParameter(string Name, ParameterType Type, float Default = 0)
{
    public int Hash { get; } = Animator.Hash(Name);
}

/// <summary>
/// The states that something can be in, how each of them looks, and what leads from one to another.
/// Shared by all animators that use it.
/// </summary>
public sealed class AnimatorController : Asset
{
    public List<AnimatorParameter> Parameters { get; } = [];

    /// <summary>Each layer is in one state at a time; later layers change what earlier ones show.</summary>
    public List<AnimatorLayerData> Layers { get; } = [];

    internal int IndexOf(int parameterHash)
    {
        for (var i = 0; i < Parameters.Count; i++)
            if (Parameters[i].Hash == parameterHash)
                return i;
        return -1;
    }
}

public sealed class AnimatorLayerData(string name)
{
    public string Name { get; } = name;

    /// <summary>The states of this layer. It begins with the first of them.</summary>
    public List<AnimatorState> States { get; } = [];

    /// <summary>Transitions that are possible in every state.</summary>
    public List<AnimatorTransition> FromAny { get; } = [];

    internal AnimatorState? Find(int hash)
    {
        foreach (var state in States)
            if (state.Hash == hash)
                return state;
        return null;
    }
}

public sealed class AnimatorState(string name)
{
    public string Name { get; } = name;

    public int Hash { get; } = Animator.Hash(name);

    public string Tag { get; init; } = "";

    /// <summary>Factor of time in this state; negative plays it backwards.</summary>
    public float Speed { get; init; } = 1;

    /// <summary>The name of a parameter that the speed is multiplied with.</summary>
    public string SpeedParameter { get; init; } = "";

    public bool Loops { get; init; }

    /// <summary>How long the state lasts in seconds; 0 takes the length of what it shows.</summary>
    public float Length { get; init; }

    /// <summary>The name of the animation that the figure plays: the one on the same object, or the nearest below.</summary>
    public string Figure { get; init; } = "";

    public List<FieldTrack> Tracks { get; } = [];

    public List<AnimatorTransition> Transitions { get; } = [];

    /// <summary>Code on the state. Every animator gets a copy of it.</summary>
    public List<StateBehaviour> Behaviours { get; } = [];
}

public sealed class AnimatorTransition
{
    /// <summary>The index of the state to go to.</summary>
    public required int Target { get; init; }

    /// <summary>Seconds in which the old look gives way to the new one.</summary>
    public float Mix { get; init; }

    /// <summary>The part of the state that must have been played, 1 for all of it; none when it does not matter.</summary>
    public float? At { get; init; }

    /// <summary>What must hold for the transition, all of it.</summary>
    public List<AnimatorCondition> Conditions { get; } = [];
}

public enum ConditionKind { Is, Not, Above, Below }

/// <summary>What a parameter must be for a transition. A flag or a trigger holds when it is not 0.</summary>
public readonly record struct AnimatorCondition(int Parameter, ConditionKind Kind, float Value);

/// <summary>
/// Where a layer of an animator is. The time counts whole turns, and in its fraction how far the present one is.
/// A state that is played backwards counts from 1 down to 0.
/// </summary>
public readonly record struct AnimatorStateInfo(int Hash, string Tag, float Length, bool Loops, float Speed, float NormalizedTime)
{
    public bool IsName(string name) => Hash == Animator.Hash(name);
}

/// <summary>The change from one state to the next: how long it takes, and how far it is, 0 to 1.</summary>
public readonly record struct AnimatorTransitionInfo(float Seconds, float NormalizedTime);

/// <summary>
/// Code on a state of an animator. Content places it inside the state; every animator has its own,
/// found with <see cref="Animator.GetBehaviours{T}()"/>.
/// </summary>
[Authored]
public abstract class StateBehaviour : EngineObject
{
    /// <summary>Called when the animator is switched on.</summary>
    protected internal virtual void OnEnable() { }

    protected internal virtual void OnDisable() { }

    protected internal virtual void OnStateEnter(Animator animator, AnimatorStateInfo info, int layer) { }

    /// <summary>Called with every step of the animator while it is in the state, but not with the step that entered it.</summary>
    protected internal virtual void OnStateUpdate(Animator animator, AnimatorStateInfo info, int layer) { }

    protected internal virtual void OnStateExit(Animator animator, AnimatorStateInfo info, int layer) { }
}
