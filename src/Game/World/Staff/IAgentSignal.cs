namespace Game.World;

/// <summary>Marks something that an agent says in a bubble or shows with a gesture.</summary>
public interface IAgentSignal;
