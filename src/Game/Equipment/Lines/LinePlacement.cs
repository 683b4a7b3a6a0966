using System.Reactive;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.World;

namespace Game.Equipment;

/// <summary>
/// The place of equipment before which guests stand in line. It shows what the station says about it, also on a view that comes
/// later.
/// </summary>
public abstract class LinePlacement<TView>(string clickName) : ViewPlacement<TView>(clickName), ILinePlacement where TView : LineView
{
    static readonly int _click = Animator.Hash("Click");
    static readonly int _victory = Animator.Hash("Victory");
    static readonly int _failure = Animator.Hash("Failure");

    readonly SerialDisposable _binding = new();

    public override PlacementSlotPoint GetAgentCoordinates() => PointOf(View.Value?.WaiterPoint);

    public override Vector3 GetCounterPosition() => CounterAt(View.Value?.WaiterQueueMarkPoint);

    public virtual PlacementSlotPoint GetLineCoordinates(float distance) => LinePointOf(View.Value?.LineStartPoint, distance);

    public virtual void PlayClickAnimation() => Pulse(_click);

    protected override void OnWake()
    {
        Disposables.Add(_binding);
        base.OnWake();
    }

    protected override void Click()
    {
        base.Click();
        PlayClickAnimation();
    }

    /// <summary>Forgets the station before. What is added to the result is shown until the next one comes.</summary>
    protected CompositeDisposable Bind(IObservable<Unit> won, IObservable<Unit> lost)
    {
        var binding = new CompositeDisposable
        {
            won.Subscribe(_ => Pulse(_victory)),
            lost.Subscribe(_ => Pulse(_failure)),
        };
        _binding.Disposable = binding;
        return binding;
    }

    /// <summary>Shows a value on the present view, and on every later one.</summary>
    protected IDisposable Show<T>(IObservable<T> value, Action<TView, T> show) => value.CombineLatest(View).Subscribe(shown =>
    {
        if (shown.Second.IsAlive())
            show(shown.Second, shown.First);
    });

    protected void Pulse(int trigger) => View.Value?.Animator?.SetTriggerDeferred(trigger);

    protected override void OnDestroy()
    {
        Tween.Kill(Transform);
        base.OnDestroy();
    }
}
