namespace Game.Tutorial;

/// <summary>A lesson that runs, as the runner sees it.</summary>
public interface ITutorialScenario : IDisposable
{
    /// <summary>Called when the player has had all of it.</summary>
    Action? OnComplete { get; set; }

    /// <summary>Called when it cannot go on, because something is missing or has failed.</summary>
    Action? OnFail { get; set; }

    TutorialRegistration Descriptor { get; }

    void Start();
}
