using GameModels;
using Newtonsoft.Json;
using SVCore;

namespace Game.Models;

/// <summary>What developers have switched on for this device.</summary>
[ModelPhase(ModelPhase.Instant)]
public sealed class GeneralModel : SaveableModel
{
    /// <summary>The present level begins at once, without the main menu.</summary>
    [JsonProperty("AutoStartLevel")] public readonly Property<bool> AutoStartLevel = new();

    /// <summary>Shows panels for developers beside the game's own windows.</summary>
    [JsonProperty("ShowDebugPanels")] public readonly Property<bool> ShowDebugPanels = new();

    public override string StorageKey => "Game.Models.GeneralModel";
}
