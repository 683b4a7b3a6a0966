using Engine;

namespace Binding;

/// <summary>Makes the calls that content has wired for yes or for no, also for the first answer.</summary>
public class ActionBoolBinding : BoolBinding
{
    public Signal TrueAction = new();
    public Signal FalseAction = new();

    protected override void OnValueUpdated(bool instant) => (BoolValue ? TrueAction : FalseAction).Invoke();
}
