using System.Linq;
using System.Reactive;
using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.World;

namespace Game.Equipment;

/// <summary>
/// What one machine does in a level: it makes its product, keeps what is ready, and serves the waiter. A machine for an
/// ingredient turns what he carries into a dish made of both.
/// </summary>
/// <param name="createTimer">Makes the timer for one step of the machine out of its seconds.</param>
/// <param name="sendAgain">Makes this machine the waiter's next errand. False when he has no need for it.</param>
public sealed class ProductionMachineUnit(
    MachineConfig config, ItemsDB items, Func<double, ObservableCountdownTimer> createTimer, Func<bool> sendAgain,
    IScheduler scheduler) : IDisposable
{
    readonly CompositeDisposable _disposables = [];
    readonly ReactiveList<BaseItemConfig> _products = [];
    readonly ReactiveList<ItemCombination> _jobs = [];
    readonly ReactiveValue<bool> _isWorking = new();
    readonly ReactiveValue<ObservableCountdownTimer?> _productionTimer = new();
    readonly Emitter<ItemCode> _itemProduced = new();
    readonly Emitter<BaseItemConfig> _missingItemHint = new();
    readonly Emitter<Unit> _handsFull = new();
    readonly Emitter<Unit> _productLeft = new();
    AgentActionHandle? _worker;   // the waiter who works here, where machines do not work by themselves
    bool _isUnlocked;

    public MachineConfig Config => config;

    /// <summary>Items that are ready, the oldest first. A product that never runs out always lies here.</summary>
    public ReactiveList<BaseItemConfig> Products => _products;

    public IReadOnlyReactiveValue<bool> IsWorking => _isWorking;

    /// <summary>Counts down the last step of a machine that works by itself.</summary>
    public IReadOnlyReactiveValue<ObservableCountdownTimer?> ProductionTimer => _productionTimer;

    public IObservable<ItemCode> ItemProduced => _itemProduced;

    /// <summary>Tells the item that a waiter would have to bring, so that the machine is of use to him.</summary>
    public IObservable<BaseItemConfig> MissingItemHint => _missingItemHint;

    /// <summary>Tells that a waiter came who has no hand for anything that is here.</summary>
    public IObservable<Unit> HandsFull => _handsFull;

    /// <summary>Tells that a waiter has put something in, and left what is ready, though he has a hand for it.</summary>
    public IObservable<Unit> ProductLeft => _productLeft;

    /// <param name="isUnlocked">The player has the machine, whichever level he plays.</param>
    public void Initialize(bool isUnlocked)
    {
        _isUnlocked = isUnlocked;
        if (config.ProductionMode == ProductionMode.AlwaysAvailable)
            _products.Add(config.Product);
        _disposables.Add(_products.CountValue.CombineLatest(_jobs.CountValue).Subscribe(_ => TryStartProduction()));
    }

    /// <summary>Whether the machine makes, has or is about to make an item.</summary>
    public bool Provides(BaseItemConfig item) =>
        item == config.Product || _products.Contains(item) || _jobs.Any(job => job.Result == item);

    /// <summary>Begins the next step, if there is one. Runs whenever an item or an order comes or goes, also within a step.</summary>
    void TryStartProduction()
    {
        if (!_isUnlocked || config.ProductionMode != ProductionMode.Auto || _isWorking.Value)
            return;
        if (_products.Count >= config.Slots || (IsForIngredient && _jobs.Count == 0))
            return;
        _isWorking.Value = true;
        var timer = createTimer(config.Period);
        timer.ObserveCompleted(scheduler).Take(1).Subscribe(_ =>
        {
            if (_productionTimer.Value == timer)
                CompleteStep();
        });
        _productionTimer.Value?.Dispose();
        _productionTimer.Value = timer;
    }

    void CompleteStep()
    {
        _isWorking.Value = false;
        var item = config.Product;
        if (IsForIngredient)
        {
            item = _jobs[0].Result;
            _jobs.RemoveAt(0);
        }
        var count = Math.Min(config.ProductionPerStep, config.Slots - _products.Count);
        for (var i = 0; i < count; i++)
            _products.Add(item);
        if (count > 0)
            _itemProduced.OnNext(item.Code);
    }

    bool IsForIngredient => config.Product.Code.IsIngredient();

    /// <summary>Serves a waiter who has come to the machine.</summary>
    public void OnAgentArrived(AgentActionHandle waiter)
    {
        ReleaseWorker();
        var hands = waiter.Hands;
        if (!hands.CanTakeItems)
        {
            waiter.Dispose();
            return;
        }
        if (config.ProductionMode == ProductionMode.Auto && FindJob(hands) is { } job)
        {
            hands.Remove(job.HandItem!);
            _jobs.Add(job);
            waiter.Dispose();
            if (FindPickUp(hands, out _) == MachinePickUpResult.Success)
                _productLeft.OnNext(default);
            return;
        }
        var result = TryServe(waiter);
        if (result != MachinePickUpResult.Success)
            Refuse(waiter, result);
    }

    MachinePickUpResult TryServe(AgentActionHandle waiter)
    {
        var result = FindPickUp(waiter.Hands, out var found);
        if (result != MachinePickUpResult.Success)
            return result;
        if (config.ProductionMode == ProductionMode.Manual && !_products.Contains(found.MachineItem))
            Work(waiter, found);
        else
            HandOver(waiter, found);
        return result;
    }

    void HandOver(AgentActionHandle waiter, in ItemCombination found)
    {
        if (found.HandItem != null)
            waiter.Hands.Remove(found.HandItem);
        waiter.Hands.TryAdd(found.Result);
        if (config.ProductionMode == ProductionMode.AlwaysAvailable)
            _itemProduced.OnNext(config.Product.Code);
        else
            _products.Remove(found.MachineItem);
        waiter.Dispose();
    }

    /// <summary>Lets the waiter make the item himself.</summary>
    void Work(AgentActionHandle waiter, ItemCombination made)
    {
        _worker = waiter;
        _isWorking.Value = true;
        var hands = waiter.Hands;
        var taken = made.HandItem;   // a waiter who is called away takes with him what he has brought
        waiter.Disposed += _ =>
        {
            _worker = null;
            _isWorking.Value = false;
            // A boost may have filled his hands meanwhile. Then the item waits here for him.
            if (taken != null && !hands.TryAdd(taken))
                _products.Add(taken);
        };
        waiter.SetInteraction(config.InteractionType.ToAgentInteraction());
        if (made.HandItem != null)
            hands.Remove(made.HandItem);
        var timer = createTimer(config.Period);
        timer.ObserveCompleted(scheduler).Take(1).Subscribe(_ =>
        {
            taken = made.Result;
            waiter.Dispose();
        });
        waiter.RunTimer(timer);
    }

    void ReleaseWorker() => _worker?.Dispose();

    /// <summary>Finds the best item that a waiter with these hands can take now.</summary>
    MachinePickUpResult FindPickUp(IReadOnlyAgentHands hands, out ItemCombination found)
    {
        var best = MachinePickUpResult.NothingToPickUp;
        found = default;
        foreach (var item in config.ProductionMode == ProductionMode.Manual ? _products.Append(config.Product) : _products)
        {
            var result = TryPickUp(hands, item, out var combination);
            if (result >= best)
                continue;
            best = result;
            found = combination;
        }
        return best;
    }

    MachinePickUpResult TryPickUp(IReadOnlyAgentHands hands, BaseItemConfig item, out ItemCombination taken)
    {
        taken = new(item, null, item);
        if (Combine(hands, item) is { } combination)
        {
            taken = combination;
            return MachinePickUpResult.Success;
        }
        if (item.Code.IsIngredient())
            return MachinePickUpResult.UselessIngredient;
        return hands.IsFull ? MachinePickUpResult.InventoryIsFull : MachinePickUpResult.Success;
    }

    /// <summary>Finds what a machine that works by itself can make of what the waiter carries. It takes one such order at a time.</summary>
    ItemCombination? FindJob(IReadOnlyAgentHands hands) =>
        IsForIngredient && _jobs.Count == 0 ? Combine(hands, config.Product) : null;

    /// <summary>Finds a dish that the item of the machine makes with one in the waiter's hands, the simpler one first.</summary>
    ItemCombination? Combine(IReadOnlyAgentHands hands, BaseItemConfig machineItem)
    {
        var first = hands.Items.GetValueOrDefault(HandSlot.Left);
        var second = hands.Items.GetValueOrDefault(HandSlot.Right);
        if ((second?.RecipeDepth ?? 0) < (first?.RecipeDepth ?? 0))
            (first, second) = (second, first);
        return CombineOne(first) ?? CombineOne(second);

        ItemCombination? CombineOne(BaseItemConfig? handItem)
        {
            if (handItem == null || !items.TryFindComposite(handItem, machineItem, out var composite))
                return null;
            return new(composite, handItem, machineItem);
        }
    }

    /// <summary>
    /// The waiter says why he can do nothing here, and goes on a moment later. While the machine makes what he has come for, he comes again
    /// before he does anything else: so he waits for it.
    /// </summary>
    void Refuse(AgentActionHandle waiter, MachinePickUpResult reason)
    {
        var isEarly = IsMakingSomethingFor(waiter.Hands);
        if (reason == MachinePickUpResult.UselessIngredient && FindPartner() is { } missing)
        {
            waiter.SendSignal(new ItemMissingSignal([missing]));
            _missingItemHint.OnNext(missing);
        }
        else if (waiter.Hands.IsFull && !isEarly)
        {
            waiter.SendSignal(InventoryFullSignal.Instance);
            _handsFull.OnNext(default);
        }
        else
            waiter.SendSignal(ItemNotReadySignal.Instance);
        var comesAgain = isEarly && sendAgain();
        if (comesAgain)
            _itemProduced.Take(1).Subscribe(_ => waiter.Dispose()).AddTo(waiter);
        waiter.WaitOneSecond().Subscribe(_ =>
        {
            if (comesAgain || TryServe(waiter) != MachinePickUpResult.Success)
                waiter.Dispose();
        });
    }

    /// <summary>True when a waiter can take what the machine makes now, or can put something in when that is done.</summary>
    bool IsMakingSomethingFor(IReadOnlyAgentHands hands) =>
        config.ProductionMode == ProductionMode.Auto && _isWorking.Value && (!hands.IsFull || Combine(hands, config.Product) != null);

    /// <summary>Finds what goes with the ingredient in the simplest dish that is made with it.</summary>
    BaseItemConfig? FindPartner()
    {
        var code = config.Product.Code;
        var depth = int.MaxValue;
        var partner = ItemCode.Unknown;
        foreach (var item in items)
        {
            if (item is not CompositeOrderableItemConfig dish || dish.RecipeDepth >= depth)
                continue;
            var recipe = dish.AllRecipes.FirstOrDefault(recipe => recipe.FirstComponentCode == code || recipe.SecondComponentCode == code);
            if (recipe == null)
                continue;
            depth = dish.RecipeDepth;
            partner = recipe.FirstComponentCode == code ? recipe.SecondComponentCode : recipe.FirstComponentCode;
        }
        return items.Get(partner);
    }

    /// <summary>Puts an item into the machine that nobody had to make. What it was making is given up.</summary>
    public void AddProduct(BaseItemConfig item)
    {
        _productionTimer.Value?.Dispose();
        _productionTimer.Value = null;
        _isWorking.Value = false;
        if (_products.Count < config.Slots)
            _products.Add(item);
        _itemProduced.OnNext(item.Code);
    }

    /// <summary>The level is over. The machine does not begin again.</summary>
    public void Stop()
    {
        ReleaseWorker();
        _isUnlocked = false;
        _productionTimer.Value?.Dispose();
        _productionTimer.Value = null;
        _isWorking.Value = false;
        _jobs.Clear();
        _products.Clear();
    }

    public void Dispose()
    {
        _disposables.Dispose();
        ReleaseWorker();
        _productionTimer.Value?.Dispose();
    }
}
