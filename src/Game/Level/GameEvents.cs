using Game.World;
using SVCore;

namespace Game.Level;

/// <summary>
/// Tells everybody who listens what happens in the game. There is one object for the whole run. It raises nothing by itself.
/// Raise an event only when it is not being told already: the second one is lost.
/// </summary>
public sealed partial class GameEvents
{
    /// <summary>
    /// The events of the running game, for code that also works without one. Null in a room that is shown without the game.
    /// Contexts and models have them as an <see cref="InjectMark"/> instead.
    /// </summary>
    public static GameEvents? Running { get; internal set; }

    public EventChannel<LoadingCompleteArgs> OnLoadingComplete { get; } = new(nameof(OnLoadingComplete));
    public EventChannel<TutorialStepArgs> OnTutorialStep { get; } = new(nameof(OnTutorialStep));
    public EventChannel<AgentQueueChangedArgs> OnServentaQueueChanged { get; } = new(nameof(OnServentaQueueChanged));

    /// <summary>An agent has refused a task because his queue is full.</summary>
    public EventChannel<AgentTask> OnServentaQueueDepleted { get; } = new(nameof(OnServentaQueueDepleted));

    public EventChannel<ClientArgs> OnClientSpawned { get; } = new(nameof(OnClientSpawned));

    /// <summary>A station has taken on a wish.</summary>
    public EventChannel<ClientWishArgs> OnClientWishBinded { get; } = new(nameof(OnClientWishBinded));

    /// <summary>A wish has ended, whether it was served or failed.</summary>
    public EventChannel<ClientWishArgs> OnClientWishCompleted { get; } = new(nameof(OnClientWishCompleted));

    public EventChannel<ClientWishArgs> OnClientWishLiked { get; } = new(nameof(OnClientWishLiked));
    public EventChannel<ClientWishArgs> OnClientWishSmiled { get; } = new(nameof(OnClientWishSmiled));
    public EventChannel<ClientArgs> OnClientDestroyed { get; } = new(nameof(OnClientDestroyed));
    public EventChannel<ClientAtReceptionArgs> OnClientAtReception { get; } = new(nameof(OnClientAtReception));

    /// <summary>A guest has paid, or leaves the stall.</summary>
    public NamedEvent OnClientServiceCompleted { get; } = new(nameof(OnClientServiceCompleted));

    public EventChannel<AgentViewArgs> OnAgentSpawned { get; } = new(nameof(OnAgentSpawned));
    public EventChannel<AgentViewArgs> OnAgentDestroyed { get; } = new(nameof(OnAgentDestroyed));
    public EventChannel<LevelViewArgs> OnLevelViewLoaded { get; } = new(nameof(OnLevelViewLoaded));
    public EventChannel<LevelViewArgs> OnLevelViewDisabled { get; } = new(nameof(OnLevelViewDisabled));
    public NamedEvent OnEquipmentUpgradeBegin { get; } = new(nameof(OnEquipmentUpgradeBegin));
    public NamedEvent OnEquipmentUpgradeExplosion { get; } = new(nameof(OnEquipmentUpgradeExplosion));
    public NamedEvent OnEquipmentUpgradeComplete { get; } = new(nameof(OnEquipmentUpgradeComplete));
    public EventChannel<TableRequestArgs> OnTableRequest { get; } = new(nameof(OnTableRequest));
    public EventChannel<TableSelectedArgs> OnTableSelected { get; } = new(nameof(OnTableSelected));
    public EventChannel<NoFreeTablesArgs> OnNoFreeTables { get; } = new(nameof(OnNoFreeTables));
    public EventChannel<TablePlacementArgs> OnTableFliesSpawn { get; } = new(nameof(OnTableFliesSpawn));
    public EventChannel<TablePlacementArgs> OnTableCleaned { get; } = new(nameof(OnTableCleaned));
    public EventChannel<ItemProducedArgs> OnItemProduced { get; } = new("");

    /// <summary>An agent has come to a placement that wants these items, and has not brought them.</summary>
    public EventChannel<ItemsTakenArgs> OnItemsTaken { get; } = new("");

    /// <summary>The waiter has come to a machine, and has no hand for what he should take there.</summary>
    public NamedEvent OnHandsFull { get; } = new(nameof(OnHandsFull));

    public NamedEvent OnInstantCleanRequest { get; } = new(nameof(OnInstantCleanRequest));
    public NamedEvent OnPatienceRefillRequest { get; } = new(nameof(OnPatienceRefillRequest));
    public EventChannel<ExtraClientRequestArgs> OnExtraClientRequest { get; } = new(nameof(OnExtraClientRequest));
    public EventChannel<LevelStartArgs> OnLevelStart { get; } = new(nameof(OnLevelStart));
    public NamedEvent OnSecondChanceOffer { get; } = new(nameof(OnSecondChanceOffer));
    public NamedEvent OnSecondChanceUsed { get; } = new(nameof(OnSecondChanceUsed));

    /// <summary>The level is about to end; its result is not complete yet.</summary>
    public EventChannel<PreLevelCompletedArgs> OnPreLevelCompleted { get; } = new(nameof(OnPreLevelCompleted));

    public EventChannel<LevelResultState.LevelResult> OnLevelCompleted { get; } = new(nameof(OnLevelCompleted));
    public NamedEvent OnLevelFailedWarning { get; } = new(nameof(OnLevelFailedWarning));
    public NamedEvent OnSessionStart { get; } = new(nameof(OnSessionStart));
    public NamedEvent OnSessionEnd { get; } = new(nameof(OnSessionEnd));
    public NamedEvent OnInGameBoostExplosion { get; } = new(nameof(OnInGameBoostExplosion));
    public NamedEvent OnChestLanded { get; } = new(nameof(OnChestLanded));
    public NamedEvent OnChestOpen { get; } = new(nameof(OnChestOpen));
    public NamedEvent OnChestUnpacked { get; } = new(nameof(OnChestUnpacked));
    public EventChannel<EventPresentationArgs> OnEventPresentation { get; } = new(nameof(OnEventPresentation));
    public NamedEvent OnDeliveryUnpacked { get; } = new(nameof(OnDeliveryUnpacked));
    public NamedEvent OnDeliveryLanded { get; } = new(nameof(OnDeliveryLanded));
    public NamedEvent OnBattlepassRewardUnlocked { get; } = new(nameof(OnBattlepassRewardUnlocked));
    public NamedEvent OnBattlepassTierReached { get; } = new(nameof(OnBattlepassTierReached));
    public NamedEvent OnCollectableTierReached { get; } = new(nameof(OnCollectableTierReached));
    public NamedEvent OnCollectableRewardPresented { get; } = new(nameof(OnCollectableRewardPresented));
    public NamedEvent OnRatingPositionChanged { get; } = new(nameof(OnRatingPositionChanged));
    public NamedEvent OnRatingPositionFinalized { get; } = new(nameof(OnRatingPositionFinalized));
    public EventChannel<VirtualPurchaseArgs> OnVirtualCurrencyPurchase { get; } = new(nameof(OnVirtualCurrencyPurchase));
    public NamedEvent OnCharacterDialog { get; } = new(nameof(OnCharacterDialog));
    public NamedEvent OnStartDialogComplete { get; } = new(nameof(OnStartDialogComplete));
}
