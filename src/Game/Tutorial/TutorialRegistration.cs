namespace Game.Tutorial;

/// <summary>A lesson that the game has.</summary>
public sealed record TutorialRegistration(Type Scenario, ITutorialDescriptor Descriptor, int Order);
