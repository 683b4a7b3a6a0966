namespace Game.Level;

/// <summary>Shows how a level went.</summary>
public sealed partial class LevelResultState;
