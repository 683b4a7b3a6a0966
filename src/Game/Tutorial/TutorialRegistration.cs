namespace Game.Tutorial;

/// <summary>A lesson that the game has, whether it runs or not.</summary>
/// <param name="Scenario">The class of the lesson.</param>
/// <param name="Order">The number by which reports on the game know the lesson.</param>
public sealed record TutorialRegistration(Type Scenario, ITutorialDescriptor Descriptor, int Order);
