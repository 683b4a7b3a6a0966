using Engine;
using SVCore;

namespace Game;

/// <summary>The window of the <see cref="ShowroomState"/>.</summary>
public sealed class UIShowroomContext : BaseUIContext
{
    bool _isPaused;

    public void TogglePause()
    {
        _isPaused = !_isPaused;
        if (_isPaused) CoreHub.PauseManager.Pause(this);
        else CoreHub.PauseManager.Unpause(this);
    }

    public void Restart() => CoreHub.States.RestartGame();
}
