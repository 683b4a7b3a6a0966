namespace Binding;

/// <summary>Lets the button on its object invoke a command with a number, such as the tab that it opens.</summary>
public class ButtonCommandIntBinding : ButtonBinding<CommandIntProperty>
{
    public int Value;

    protected override void Click(CommandIntProperty command) => command.Invoke(Value);
}
