using Engine;

namespace SVCore;

/// <summary>A group of states, which is listed in content.</summary>
public class BaseStatesContainer : Behaviour
{
    public List<BaseState> States = [];

    public bool Contains(BaseState state) => States.Contains(state);
}
