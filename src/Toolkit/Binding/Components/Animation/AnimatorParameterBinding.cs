using Core.Bindings.Components;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>
/// Writes the property into a parameter of its animator; a command sets a trigger. A name that the animator does not
/// have changes nothing.
/// </summary>
[Requires(typeof(Animator))]
public class AnimatorParameterBinding : BaseBinding<IProperty>
{
    public string Parameter = "";

    /// <summary>Whether all other triggers of the animator are taken back before this one is set.</summary>
    public bool ResetAllTriggersBeforeTriggering;

    Animator _animator = null!;
    int? _parameter;

    protected override void OnWake()
    {
        _animator = Get<Animator>()!;
        if (Parameter != "" && _animator.HasParameter(Parameter))
            _parameter = Animator.Hash(Parameter);
        base.OnWake();
    }

    // An animator that was switched off may have forgotten its values.
    protected override void OnEnable() => Apply(skipTriggers: true);

    protected override void OnValueUpdated(bool instant) => Apply(skipTriggers: false);

    void Apply(bool skipTriggers)
    {
        if (_parameter is not { } parameter)
            return;
        switch (Property)
        {
            case BoolProperty flag:
                _animator.SetBool(parameter, flag.Value);
                break;
            case IntProperty number:
                _animator.SetInteger(parameter, number.Value);
                break;
            case IEnumProperty choice:
                _animator.SetInteger(parameter, choice.ToInt());
                break;
            case LongProperty number:
                _animator.SetInteger(parameter, unchecked((int)number.Value));
                break;
            case FloatProperty number:
                _animator.SetFloat(parameter, number.Value);
                break;
            case CommandProperty when !skipTriggers:
                if (ResetAllTriggersBeforeTriggering)
                    _animator.ResetAllTriggers();
                _animator.SetTrigger(parameter);
                break;
        }
    }
}
