using Engine;

namespace Game.Ui;

/// <summary>A film in the scene. Its timeline tells when it is over.</summary>
public sealed class CutsceneView : Behaviour
{
    public TimelineDirector Director = null!;

    Action? _onComplete;

    public void PlayCutscene(Action? onComplete)
    {
        _onComplete = onComplete;
        Director.Play();
    }

    /// <summary>The film is over, or the player has seen enough. Only the first call counts.</summary>
    public void FireCompleteCallback()
    {
        var complete = _onComplete;
        _onComplete = null;
        complete?.Invoke();
    }
}
