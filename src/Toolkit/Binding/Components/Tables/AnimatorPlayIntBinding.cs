using Engine;

namespace Binding;

/// <summary>Plays the state that belongs to the number. When it appears, the state is shown at its end.</summary>
[Requires(typeof(Animator))]
public class AnimatorPlayIntBinding : IntBinding
{
    [Authored]
    public sealed class AnimationElement : ValueTableElement
    {
        [Authored] string _state = "";

        public string AnimationState => _state;
    }

    [Authored] AnimationElement[] _elements = [];

    Animator _animator = null!;

    protected override void OnWake() => _animator = Get<Animator>()!;

    // Not before the first frame: until then the animator would begin with its own first state again.
    protected override void OnStart() => base.OnWake();

    protected override void OnValueUpdated(bool instant)
    {
        if (ValueTable.Exact(_elements, IntValue) is not { } element)
            return;
        _animator.Play(element.AnimationState, 0, instant ? 1 : 0);
        _animator.Step(0);
    }
}
