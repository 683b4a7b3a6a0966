using Engine;

namespace Game.Config;

/// <summary>Something that staff carry and guests consume, as one restaurant has it.</summary>
public abstract class BaseItemConfig : IdentifiableScriptable
{
    [Authored] ItemCode _code;
    [Authored] GripType _agentGripType;

    public ItemCode Code => _code;

    public GripType AgentGripType => _agentGripType;
}
