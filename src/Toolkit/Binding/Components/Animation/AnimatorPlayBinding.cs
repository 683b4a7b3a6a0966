using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Plays a state of its animator with every change of the property, whatever it holds.</summary>
[Requires(typeof(Animator))]
public class AnimatorPlayBinding : BaseBinding<IProperty>
{
    [Authored] string _stateName = "";

    /// <summary>Seconds that one second of the animation takes.</summary>
    [Authored] float _time = 1;

    Animator _animator = null!;
    int _state;
    float _speed = 1;

    protected override void OnWake()
    {
        _animator = Get<Animator>()!;
        _state = Animator.Hash(_stateName);
        _speed = Math.Max(1 / _time, 0.001f);
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        _animator.Speed = _speed;
        _animator.Play(_state);
    }
}
