using GameModels;
using SVCore;

namespace Game.Models;

/// <summary>What developers have switched on for this device.</summary>
[ModelPhase(ModelPhase.Instant)]
public sealed class GeneralModel : SaveableModel
{
    /// <summary>The present level begins at once, without the main menu.</summary>
    public readonly Property<bool> AutoStartLevel = new();

    public readonly Property<bool> DebugPanelsVisible = new();
}
