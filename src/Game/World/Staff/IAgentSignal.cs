namespace Game.World;

/// <summary>Something that a station lets an agent say or show.</summary>
public interface IAgentSignal;
