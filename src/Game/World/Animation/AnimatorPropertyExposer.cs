using Engine;

namespace Game.World;

/// <summary>Offers a parameter of an animator as fields, so that another animation can change it.</summary>
public sealed class AnimatorPropertyExposer : Behaviour
{
    public enum ParameterKind { Bool = 0, Int = 1, Float = 2, Trigger = 3 }

    public Animator Animator = null!;
    public ParameterKind Type;
    public new string Name = "";

    /// <summary>Whether the flag is set. For a trigger, true sets it and false takes it back.</summary>
    public bool BoolValue;
    public int IntValue;
    public float FloatValue;

    int _hash;
    float? _sent;

    protected override void OnStart() => _hash = Engine.Animator.Hash(Name);

    protected override void OnUpdate()
    {
        var value = Type switch
        {
            ParameterKind.Int => IntValue,
            ParameterKind.Float => FloatValue,
            _ => BoolValue ? 1 : 0,
        };
        if (value == _sent)
            return;
        _sent = value;
        Send();
    }

    void Send()
    {
        if (Type == ParameterKind.Float)
            Animator.SetFloat(_hash, FloatValue);
        else if (Type == ParameterKind.Int)
            Animator.SetInteger(_hash, IntValue);
        else if (Type == ParameterKind.Bool)
            Animator.SetBool(_hash, BoolValue);
        else if (BoolValue)
            Animator.SetTrigger(_hash);
        else
            Animator.ResetTrigger(_hash);
    }
}
