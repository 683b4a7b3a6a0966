using Game.Level;

namespace Game.Tutorial;

/// <summary>Keeps what begins and ends lessons until the one moment of the frame in which the runner looks.</summary>
public class TutorialManualScheduler : TickScheduler;
