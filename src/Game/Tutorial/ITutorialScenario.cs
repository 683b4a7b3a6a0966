namespace Game.Tutorial;

/// <summary>A lesson that runs, as the runner sees it.</summary>
public interface ITutorialScenario : IDisposable
{
    /// <summary>Called when the player has had the whole lesson.</summary>
    Action? OnComplete { get; set; }

    /// <summary>Called when the lesson cannot go on, because something is missing or has failed.</summary>
    Action? OnFail { get; set; }

    TutorialRegistration Descriptor { get; }

    void Start();
}
