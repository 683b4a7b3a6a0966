using System.Threading;

namespace Game.Tutorial;

/// <summary>What a lesson does, from its first line to its last. All that it waits for takes the token.</summary>
public delegate Task TutorialStepProcessor(CancellationToken token);
