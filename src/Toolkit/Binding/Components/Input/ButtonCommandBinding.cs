namespace Binding;

/// <summary>Lets the button on its object invoke a command.</summary>
public class ButtonCommandBinding : ButtonBinding<CommandProperty>
{
    protected override void Click(CommandProperty command) => command.Invoke();
}
