namespace SVCore;

/// <summary>A state without anything. Another state that wants to begin anew is left for it and entered again.</summary>
public sealed class EmptyState : BaseState;
