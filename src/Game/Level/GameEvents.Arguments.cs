using System.Threading;
using Game.Background;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Models;
using Game.Tutorial;
using Game.World;
using SVCore;

namespace Game.Level;

// What the events carry. It never changes after it was told.
public sealed partial class GameEvents
{
    public sealed class LoadingCompleteArgs(bool isFirstLevel, IReadOnlyList<StartupStepStats> steps) : IEventArgs
    {
        /// <summary>True when the player has not won any level yet.</summary>
        public bool IsFirstLevel { get; } = isFirstLevel;

        public IReadOnlyList<StartupStepStats> Steps { get; } = steps;
    }

    public sealed class TutorialStepArgs(TutorialRegistration registration, int step) : IEventArgs
    {
        public TutorialRegistration Registration { get; } = registration;
        public int Step { get; } = step;
    }

    public sealed class AgentQueueChangedArgs(AgentType agent, IReadOnlyCollection<AgentTask> queue) : IEventArgs
    {
        public AgentType Agent { get; } = agent;

        /// <summary>The agent's own list of tasks, which changes when he takes or finishes one.</summary>
        public IReadOnlyCollection<AgentTask> Queue { get; } = queue;
    }

    public sealed class AgentViewArgs(AgentType agent, ServentaAgentView view) : IEventArgs
    {
        public AgentType Agent { get; } = agent;
        public ServentaAgentView View { get; } = view;
    }

    public sealed class ClientArgs(Client client) : IEventArgs
    {
        public Client Client { get; } = client;
    }

    public sealed class ClientWishArgs(Client client, WishStep wish) : IEventArgs
    {
        public Client Client { get; } = client;
        public WishStep Wish { get; } = wish;
    }

    public sealed class ClientAtReceptionArgs(string clientId) : IEventArgs
    {
        public string ClientId { get; } = clientId;
    }

    /// <param name="groupIds">Ids of all guests of the group; null for a guest who came alone.</param>
    public sealed class TableRequestArgs(string clientId, IReadOnlyList<string>? groupIds, CancellationToken cancellation) : IEventArgs
    {
        public string ClientId { get; } = clientId;
        public IReadOnlyList<string>? GroupIds { get; } = groupIds;

        /// <summary>Cancelled when the guest wants no table any more.</summary>
        public CancellationToken Cancellation { get; } = cancellation;
    }

    /// <inheritdoc cref="TableRequestArgs"/>
    public sealed class TableSelectedArgs(string clientId, IReadOnlyList<string>? groupIds, string tableId) : IEventArgs
    {
        public string ClientId { get; } = clientId;
        public IReadOnlyList<string>? GroupIds { get; } = groupIds;
        public string TableId { get; } = tableId;
    }

    /// <inheritdoc cref="TableRequestArgs"/>
    public sealed class NoFreeTablesArgs(string clientId, IReadOnlyList<string>? groupIds) : IEventArgs
    {
        public string ClientId { get; } = clientId;
        public IReadOnlyList<string>? GroupIds { get; } = groupIds;
        public int GroupSize => GroupIds?.Count ?? 1;
    }

    public sealed class TablePlacementArgs(TableViewPlacement table) : IEventArgs
    {
        public TableViewPlacement Table { get; } = table;
    }

    public sealed class LevelViewArgs(RestaurantView view) : IEventArgs
    {
        public RestaurantView View { get; } = view;
    }

    public sealed class ItemProducedArgs(ItemCode item, ProductionMachineViewPlacement machine) : IEventArgs
    {
        public ItemCode Item { get; } = item;
        public ProductionMachineViewPlacement Machine { get; } = machine;
    }

    public sealed class ItemsTakenArgs(IReadOnlyList<BaseItemConfig> items, IAgentHands hands, BaseViewPlacement placement) : IEventArgs
    {
        public ItemsTakenArgs(BaseItemConfig item, IAgentHands hands, BaseViewPlacement placement) : this([item], hands, placement) { }

        public IReadOnlyList<BaseItemConfig> Items { get; } = items;
        public IAgentHands Hands { get; } = hands;
        public BaseViewPlacement Placement { get; } = placement;
    }

    public sealed class ExtraClientRequestArgs(int count) : IEventArgs
    {
        public int Count { get; } = count;
    }

    public sealed class LevelStartArgs(LevelId level) : IEventArgs
    {
        public LevelId Level { get; } = level;
    }

    public sealed class PreLevelCompletedArgs(bool isSuccess) : IEventArgs
    {
        public bool IsSuccess { get; } = isSuccess;
    }

    public sealed class EventPresentationArgs(EventPresentationKind kind, string id = "") : IEventArgs
    {
        public EventPresentationKind Kind { get; } = kind;
        public string Id { get; } = id;
    }

    public sealed class VirtualPurchaseArgs(string itemId, int count, CurrencyAmount price) : IEventArgs
    {
        public string ItemId { get; } = itemId;
        public int Count { get; } = count;
        public CurrencyAmount Price { get; } = price;
    }
}
