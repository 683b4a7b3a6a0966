using System.Reactive;
using Engine;
using Engine.Streams;
using Game.Clients;
using SVCore;

namespace Game.Equipment;

/// <summary>The heater's place in the restaurant. It makes the bench as long as it has seats, and shows who is warm when.</summary>
public sealed class HeaterViewPlacement() : LinePlacement<HeaterView>("Heater Click"), ITutorialArrowTarget
{
    const int ArrowsAtOnce = 4;
    const float SecondsToGrow = 0.2f;

    /// <summary>The distance from seat to seat, and from the outermost seats to the ends of the bench.</summary>
    public float BenchDistance = 0.7f, BenchMargin = 0.35f;

    /// <summary>Counts down until the fire goes out.</summary>
    public TimerView? WorkTimerView;

    /// <summary>Counts down until a guest is warm. Every seat gets a copy.</summary>
    public TimerView? WarmUpTimerView;

    /// <summary>How a lesson points at the heater.</summary>
    public UIFloatingHint? ArrowTemplate;

    readonly List<TimerView> _warmUpTimers = [];
    HangingHint? _arrow;
    int _seats;

    public override EquipmentType Code => EquipmentType.Heater;

    float BenchWidth => 2 * BenchMargin + BenchDistance * (_seats - 1);

    public void SetTutorialArrow(bool isShown) => _arrow!.IsWanted = isShown;

    protected override void OnWake()
    {
        base.OnWake();
        _arrow = new(ArrowTemplate, ArrowsAtOnce, View.Select(static view => view?.ArrowPoint));
        Disposables.Add(_arrow);
        Disposables.Add(View.Subscribe(view =>
        {
            if (view != null && _seats > 0)
                LayOut(view, isAnimated: false);
        }));
    }

    /// <summary>Shows what the heater is like, until somebody else binds it.</summary>
    public IDisposable BindData(ViewData heater)
    {
        var binding = Bind(heater.Won, heater.Lost);
        binding.Add(Show(heater.IsWorking, static (view, isWorking) => view.SetWorking(isWorking)));
        ConfigureWarmUpSlots(heater.WarmUpTimers.Count);
        WorkTimerView?.Configure(heater.Fire);
        for (var i = 0; i < _warmUpTimers.Count; i++)
            _warmUpTimers[i].Configure(i < _seats ? heater.WarmUpTimers[i] : null);
        return binding;
    }

    public void ConfigureWarmUpSlots(int seats)
    {
        _seats = seats;
        while (WarmUpTimerView != null && _warmUpTimers.Count < seats)
            _warmUpTimers.Add(WarmUpTimerView.SceneObject.Copy(Transform, active: true).Get<TimerView>()!);
        if (View.Value is { } view)
            LayOut(view, isAnimated: true);
    }

    void LayOut(HeaterView view, bool isAnimated)
    {
        for (var i = 0; i < _warmUpTimers.Count; i++)
        {
            var timer = _warmUpTimers[i].Transform;
            timer.Position = timer.Position with { X = GetWarmUpSlotCoordinates(i).Position.X };
        }
        if (view.BenchRenderer is not { } bench)
            return;
        Tween.Kill(bench);
        var seconds = isAnimated ? SecondsToGrow : 0;
        Tween.Float(() => bench.Size.X, x => bench.Size = bench.Size with { X = x }, BenchWidth, seconds).SetTarget(bench);
    }

    /// <summary>Finds a seat. The first one is at the right.</summary>
    public PlacementSlotPoint GetWarmUpSlotCoordinates(int seat)
    {
        var center = PointOf(View.Value?.BenchCenterPoint);
        return center with { Position = center.Position + new Vector3(((_seats - 1) * 0.5f - seat) * BenchDistance, 0, 0) };
    }

    /// <summary>Finds where a guest stands before he sits down at a point.</summary>
    public PlacementSlotPoint ProjectOnFloorPlane(PlacementSlotPoint point) =>
        View.Value is { } view ? point with { Position = point.Position with { Y = view.Transform.Position.Y } } : point;

    /// <summary>Finds a place in the line, which begins where one more seat would be.</summary>
    public override PlacementSlotPoint GetLineCoordinates(float distance) =>
        base.GetLineCoordinates(BenchWidth / 2 - BenchMargin + BenchDistance + distance);

    /// <summary>A heater of the simulation as its view sees it.</summary>
    /// <param name="Fire">Counts down until the fire goes out.</param>
    /// <param name="WarmUpTimers">Count down until the guest of each seat is warm.</param>
    public sealed record ViewData(
        IObservable<bool> IsWorking, IReadOnlyTimer Fire, IReadOnlyList<IReadOnlyTimer> WarmUpTimers,
        IObservable<Unit> Won, IObservable<Unit> Lost);
}
