using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Makes the calls that content has wired whenever the command is invoked.</summary>
public class ActionCommandBinding : BaseBinding<CommandProperty>
{
    public Signal Action = new();

    protected override void OnValueUpdated(bool instant) => Action.Invoke();
}
