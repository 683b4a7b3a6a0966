using Engine;
using SVCore;

namespace Game;

/// <summary>The state with which the game begins: it loads what the first picture needs and leads on to the main menu.</summary>
public sealed class OpeningState : BaseState, IStartState
{
    bool _hasStartedEngine;

    public async Task StartGameAsync()
    {
        if (!_hasStartedEngine)
        {
            _hasStartedEngine = true;
            CoreHub.Events.OnGameEngineInitialize.Invoke();
            CoreHub.Events.OnGameEngineStart.Invoke();
        }
        await CoreHub.States.WaitForState<OpeningState>();
        CoreHub.Events.OnGameLoaded.Invoke();
        SwitchToMainMenu(addToStack: true);
    }
}
