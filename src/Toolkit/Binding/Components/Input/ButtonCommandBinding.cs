namespace Binding;

/// <summary>The button on its object invokes a command.</summary>
public class ButtonCommandBinding : ButtonBinding<CommandProperty>
{
    protected override void Click(CommandProperty command) => command.Invoke();
}
