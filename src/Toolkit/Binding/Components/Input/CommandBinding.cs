using Core.Bindings.Components;

namespace Binding;

/// <summary>Lets content invoke a command: from the signal of a control, or from a moment of an animation.</summary>
public class CommandBinding : BaseBinding<CommandProperty>
{
    public void Invoke() => TypedProperty?.Invoke();

    public void CallFromAnimationEvent() => Invoke();
}
