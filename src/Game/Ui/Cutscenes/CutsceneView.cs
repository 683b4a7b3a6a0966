using Engine;

namespace Game.Ui;

/// <summary>A film in the scene. Its written course says itself when it is over.</summary>
public sealed class CutsceneView : Behaviour
{
    public TimelineDirector Director = null!;

    Action? _onComplete;

    public void PlayCutscene(Action? onComplete)
    {
        _onComplete = onComplete;
        Director.Play();
    }

    /// <summary>Once for each film, whoever says it first: its end, or a player who has seen enough.</summary>
    public void FireCompleteCallback()
    {
        var complete = _onComplete;
        _onComplete = null;
        complete?.Invoke();
    }
}
