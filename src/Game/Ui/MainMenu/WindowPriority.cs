namespace Game.Ui;

/// <summary>What the main menu shows by itself, in this order.</summary>
public enum WindowPriority
{
    MainMenuNoAdsOffer = 0,
    MainMenuBurstParticles = 1,
    MainMenuLevelRewards = 2,
    MainMenuAddCollectableEvents = 3,
    MainMenuAddBattlePoints = 4,
    MainMenuAddRacePoints = 5,
    MainMenuUpgradePoints = 6,
    MainMenuAddBattlepassMedals = 7,
    MainMenuAddPiggyBankCoins = 8,
    MainMenuTutorial = 9,
    CollectableEventPresentation = 10,
    BattleEventPresentation = 11,
    RaceEventPresentation = 12,
    EndlessTreasureEventPresentation = 13,
    BattlepassCompletion = 14,
    PlannedDelivery = 15,
    MainMenuEnterDialogue = 16,
    SocialAuthorizationReminders = 17,
    PiggyBankReminders = 18,
    RemoteProgressSync = 19,
    RecommendedEnhancement = 20,
    MainMenuRateApp = 21,
    LevelStartDialogue = 22,
}
