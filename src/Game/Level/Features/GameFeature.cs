namespace Game.Level;

/// <summary>Parts of the game that a lesson can switch off.</summary>
public enum GameFeature
{
    /// <summary>A lost level can be continued.</summary>
    GameSessionSecondChance = 0,

    /// <summary>Guests lose their patience. Read when a session begins.</summary>
    GameSessionFiniteTimers = 1,

    /// <summary>Guests come while others are still there. Read when a session begins.</summary>
    GameSessionClientsDontBlockOtherSpawns = 2,

    /// <summary>Guests come by themselves when their time has come.</summary>
    ClientsAutoSpawn = 3,

    EnhancementDeliveries = 4,
    EnhancementsWindowCloseButton = 5,
    EnhancementsWindowRequestNotifications = 6,
    MenuLevelStartButton = 7,
    LevelIntroMessage = 8,

    /// <summary>The level can be paused, and pauses when the player looks away.</summary>
    LevelPause = 9,

    LevelQuitButton = 10,

    /// <summary>A lost level can be left, and not only begun anew.</summary>
    LevelFailedQuitButton = 11,

    /// <summary>The main menu opens windows by itself.</summary>
    UIAutoWindows = 12,

    WaiterCanTakeItems = 13,

    /// <summary>Agents remember four tasks instead of one.</summary>
    AgentQueues = 14,

    AgentQueuesVisual = 15,
}
