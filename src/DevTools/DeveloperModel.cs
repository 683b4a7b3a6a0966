using Engine;
using SVCore;

namespace DevTools;

/// <summary>Starts the developers' tools together with the models when a developer runs the game.</summary>
[ModelPhase(ModelPhase.Instant)]
public sealed class DeveloperModel : BaseModel
{
    /// <summary>The speed of the game: 1 is the usual one, 0 holds it.</summary>
    [ConsoleCommand("Speed", ConsoleCommandFlags.Debug)]
    float Speed { get => Time.Scale; set => Time.Scale = Math.Clamp(value, 0, 20); }

    protected override void Initialize()
    {
        if (!App.IsDevelopment)
            return;
        Cheats.RegisterCommands();
        new SceneObject("Developers", null, typeof(DeveloperKeys), typeof(DebugMonitor)).KeepAcrossScenes();
    }
}
