namespace SVCore;

/// <summary>Nothing at all: a state leaves to it and comes back to begin anew.</summary>
public sealed class EmptyState : BaseState;
