using Game.Config;
using Game.Models;
using Game.Progression;
using SVCore;

namespace Game.Ui;

/// <summary>What the next visit of the main menu shows.</summary>
public sealed class MainMenuData(LevelId level) : RestorableStateData
{
    /// <summary>Offers a level that is not in the table.</summary>
    public MainMenuData(LevelJConfig config, string label) : this(LevelId.First) => (ConfigOverride, Label) = (config, label);

    public string Label { get; } = "";

    public LevelJConfig? ConfigOverride { get; }

    /// <summary>The level that is offered. Its restaurant stands behind the menu.</summary>
    public LevelId Level { get; set; } = level;

    /// <summary>True opens the restaurant anew, also when it is open already. This and all that follows holds for one visit.</summary>
    public bool ForceRestaurantReload { get; set; }

    /// <summary>True keeps the room that is open, whatever it is.</summary>
    public bool KeepWorld { get; set; }

    /// <summary>True opens the briefing as soon as the menu is there.</summary>
    public bool OpenBriefing { get; set; }

    /// <summary>Rewards of the last level, which the menu shows when it opens.</summary>
    public List<RewardAmount.ResolvedReward>? RewardsToPresent { get; set; }

    /// <summary>Called when the menu stands.</summary>
    public Action? MenuShown { get; set; }
}
