using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.World;
using SVCore;

namespace Game.Equipment;

/// <summary>
/// A machine's place in the restaurant. It shows what the station says about the machine, also on a view that comes later.
/// </summary>
public sealed class ProductionMachineViewPlacement : ViewPlacement<ProductionMachineView>
{
    static readonly int _slots = Animator.Hash("Slots");
    static readonly int _available = Animator.Hash("Available");
    static readonly int _produce = Animator.Hash("Produce");
    static readonly int _click = Animator.Hash("Click");
    static readonly int _victory = Animator.Hash("Victory");
    static readonly int _failure = Animator.Hash("Failure");

    [Authored] ItemCode _productCode;

    /// <summary>Counts down until the next item is ready.</summary>
    public TimerView? TimerView;

    /// <summary>Shows the player where to get what the waiter lacks.</summary>
    public UIFloatingHint? HintTemplate;

    readonly SerialDisposable _binding = new();
    readonly ReactiveValue<bool> _isWorking = new();
    readonly PassingHint _hint = new();

    public ItemCode ProductCode => _productCode;

    public override EquipmentType Code => EquipmentCodeOffsets.MachineCode(_productCode);

    public IReadOnlyReactiveValue<bool> IsWorking => _isWorking;

    public override PlacementSlotPoint GetAgentCoordinates() => PointOf(View.Value?.WaiterPosition);

    public override Vector3 GetCounterPosition() => CounterAt(View.Value?.WaiterQueuePoint);

    protected override void OnWake()
    {
        Disposables.Add(_binding);
        base.OnWake();
    }

    protected override void Click()
    {
        base.Click();
        Play(_click);
    }

    /// <summary>Follows a machine of the simulation, and forgets the one before. Dispose the result to let it go.</summary>
    public IDisposable BindData(ProductionMachineBindingData machine)
    {
        var binding = new CompositeDisposable();
        _binding.Disposable = binding;
        TimerView?.Configure(machine.ProductionTimer);
        binding.Add(machine.IsWorking.Subscribe(isWorking => _isWorking.Value = isWorking));
        binding.Add(machine.IsWorking.CombineLatest(View).Subscribe(static shown => shown.Second?.SetWorking(shown.First)));
        binding.Add(View.Subscribe(view => view?.Animator?.SetInteger(_slots, machine.Slots)));
        binding.Add(machine.Products.CountValue
            .CombineLatest(View)
            .ThrottleToFrameEnd()
            .Subscribe(_ => ShowProducts(machine.Products, machine.IsEndless)));
        binding.Add(machine.Hint.Subscribe(_ => ShowHint()));
        binding.Add(machine.ItemProduced.Subscribe(_ =>
        {
            Play(_produce);
            View.Value?.PlayProduceEffect();
        }));
        binding.Add(machine.LevelEnded.Subscribe(isWon => Play(isWon ? _victory : _failure)));
        binding.Add(Disposable.Create(() => ShowProducts([], isEndless: false)));
        return binding;
    }

    void ShowProducts(IReadOnlyList<BaseItemConfig> products, bool isEndless)
    {
        if (!View.Value.IsAlive())
            return;
        View.Value.Animator?.SetInteger(_available, products.Count);
        var inOtherPlaces = isEndless && products.Count > 0 ? products[0] : null;
        for (var i = 0; i < View.Value.SlotRenderers.Count; i++)
            View.Value.SlotRenderers[i].Show(i < products.Count ? products[i] : inOtherPlaces);
    }

    public void ShowHint()
    {
        if (View.Value is { } view)
            _hint.HangOver(HintTemplate, view.HintPosition ?? view.Transform);
    }

    public void HideHint() => _hint.Release();

    void Play(int trigger) => View.Value?.Animator?.SetTriggerDeferred(trigger);
}
