using System.Linq;
using System.Reactive;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.World;

namespace Game.Equipment;

/// <summary>
/// Makes one item of the restaurant, when there is a machine for it. The player sends the waiter to fetch it; when he lacks something
/// elsewhere, the machine says that it can be had here.
/// </summary>
public sealed class ProductionMachineStation(ItemCode code) : StationBase, IProductionMachine
{
    readonly Emitter<Unit> _hint = new();
    ProductionMachineUnit? _unit;
    ProductionMachineViewPlacement? _placement;
    AgentTask? _repeated;   // the errand of a waiter who waits here

    public ItemCode Code { get; } = code;

    protected override bool IsActive => _unit != null && _placement != null;

    protected override void OnInit()
    {
        if (Session.Restaurant.EquipmentDB.Get<MachineConfig>(EquipmentCodeOffsets.MachineCode(Code)) is not { } config)
            return;
        _placement = Session.RestaurantView.Placements
            .OfType<ProductionMachineViewPlacement>()
            .FirstOrDefault(placement => placement.ProductCode == Code);
        if (_placement == null)
            return;
        _unit = new(config, Session.Restaurant.ItemsDB, CreateWorkTimer, SendAgain, Scheduler);
        Disposables.Add(_unit);
        _unit.Initialize(isUnlocked: _placement.CurrentLevel >= 0);
        Disposables.Add(_placement.BindData(new(
            ProductionTimer: _unit.ProductionTimer,
            IsWorking: _unit.IsWorking,
            Slots: config.Slots,
            Products: _unit.Products,
            IsEndless: config.ProductionMode == ProductionMode.AlwaysAvailable,
            Hint: _hint,
            ItemProduced: _unit.ItemProduced,
            LevelEnded: Session.Events.OnPreLevelCompleted.Select(static end => end.IsSuccess))));
        var events = Session.Events;
        Disposables.Add(_placement.OnClick.AddListener(() => Session.UserActions.Enqueue(UserAction.Create(_placement.Id))));
        Disposables.Add(_unit.ItemProduced.Subscribe(item => events.OnItemProduced.Invoke(new(item, _placement))));
        Disposables.Add(_unit.MissingItemHint.Subscribe(item =>
            events.OnItemsTaken.Invoke(new(item, Session.AgentManager.WaiterHands!, _placement))));
        Disposables.Add(events.OnItemsTaken.AddListener(Help));
        Disposables.Add(_unit.HandsFull.Subscribe(_ => events.OnHandsFull.Invoke()));
        Disposables.Add(_unit.ProductLeft.Subscribe(_ => FetchProduct()));
    }

    /// <summary>Sends a waiter here once more who has filled the machine, unless he has something else to do.</summary>
    void FetchProduct()
    {
        if (!Session.AgentManager.HasWork(AgentType.Waiter))
            Send(MakeErrand());
    }

    public bool Provides(BaseItemConfig item) => _unit != null && _unit.Provides(item);

    public void AddProduct(BaseItemConfig item) => _unit?.AddProduct(item);

    protected override bool TryHandleUserAction(UserAction action)
    {
        if (action.Type != UserAction.Tap || action.TargetId != _placement!.Id)
            return false;
        // Who taps once more while the waiter waits here is impatient, and does not want a second dish.
        var isWaiting = _repeated != null && Session.AgentManager.NextErrand(AgentType.Waiter) == _repeated;
        Send(MakeErrand(isWaiting ? AgentTaskFlags.IgnoreSequentialRequests : AgentTaskFlags.None));
        return true;
    }

    AgentTask MakeErrand(AgentTaskFlags flags = AgentTaskFlags.None) =>
        new(AgentType.Waiter, this, _placement!, flags, _unit!.OnAgentArrived, _unit!.Config.ProductionEffect);

    /// <summary>
    /// Makes this machine the waiter's next errand. False when he carries as many of its product as the guests still want, now or later,
    /// also for dishes that are made with it: then the player has only tapped twice.
    /// </summary>
    bool SendAgain()
    {
        if (CarriesEnough())
            return false;
        _repeated = MakeErrand();
        return Send(_repeated, isNext: true);
    }

    bool CarriesEnough()
    {
        var product = _unit!.Config.Product;
        var carried = Session.AgentManager.WaiterHands!.Items.Values.Count(item => item == product);
        if (carried == 0)
            return false;
        var guests = new List<Client>();
        Session.Clients.CopyClientsTo(guests);
        return carried >= guests
            .Where(static guest => guest.CanBeServed)
            .SelectMany(static guest => guest.Orders)
            .Sum(order => order.RemainingItems.Count(item => item.IsMadeWith(product)));
    }

    /// <summary>Shows the player that something the waiter lacks elsewhere can be had here.</summary>
    void Help(GameEvents.ItemsTakenArgs wanted)
    {
        if (wanted.Items.FirstOrDefault(item => Provides(item) || IsFinishedHere(item, wanted.Hands)) is not { } item)
            return;
        var missing = Provides(item)
            ? null
            : PartsOf(item, wanted.Hands).FirstOrDefault(part => !wanted.Hands.Contains(part) && !Provides(part));
        if (missing == null)
            _hint.OnNext(default);
        else   // its machine is asked in turn, when all machines have heard of the dish
            Schedule(() => Session.Events.OnItemsTaken.Invoke(new(missing, wanted.Hands, wanted.Placement)));
    }

    /// <summary>Whether this machine adds the ingredient to a dish, or makes the first part of a dish that has no ingredient.</summary>
    bool IsFinishedHere(BaseItemConfig item, IReadOnlyAgentHands hands)
    {
        var parts = PartsOf(item, hands);
        var ingredients = parts.Where(static part => part.Code.IsIngredient());
        return ingredients.Any() ? ingredients.Any(Provides) : Provides(parts.First());
    }

    /// <summary>What the item is made of. When it can be made in several ways, the one counts that the waiter has begun.</summary>
    static IEnumerable<BaseItemConfig> PartsOf(BaseItemConfig item, IReadOnlyAgentHands hands)
    {
        if (item is not ICompositeItem composite)
            return [item];
        var begun = composite.AllRecipes.FirstOrDefault(recipe => recipe.Components.Any(hands.Contains));
        return (begun ?? composite.PrimaryRecipe).Components;
    }

    public override void Stop() => _unit?.Stop();
}
