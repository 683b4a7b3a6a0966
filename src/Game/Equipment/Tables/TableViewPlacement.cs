using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Level;
using Game.World;
using SVCore;

namespace Game.Equipment;

/// <summary>
/// A table's place in the restaurant. It shows what the station says about the table, also on a view that comes later.
/// </summary>
public sealed class TableViewPlacement : ViewPlacement<TableView>, ITutorialArrowTarget
{
    const int ArrowsAtOnce = 10;

    static readonly int _isSelectable = Animator.Hash("IsSelectable");
    static readonly int _isHighlighted = Animator.Hash("IsHighlighted");
    static readonly int _isLocked = Animator.Hash("IsLocked");
    static readonly int _tableState = Animator.Hash("TableState");
    static readonly int _slotState1 = Animator.Hash("SlotState1");
    static readonly int _slotState2 = Animator.Hash("SlotState2");
    static readonly int _click = Animator.Hash("Click");
    static readonly int _sitEvent = Animator.Hash("SitEvent");

    public TableKind VersionCode;

    /// <summary>Reminds the player to clean the table.</summary>
    public UIFloatingHint? HintTemplate;

    /// <summary>How a lesson points at the table.</summary>
    public UIFloatingHint? ArrowTemplate;

    /// <summary>Counts down until flies come.</summary>
    public TimerView? StainTimerView;

    [Authored] bool _canBeLocked;

    readonly SerialDisposable _binding = new();
    readonly TickScheduler _scheduler = new();
    readonly TableViewRandomizer _randomizer = new();
    readonly PassingHint _cleaningHint = new();
    HangingHint? _arrow;
    CleanState _cleanState;
    DirtKind _dirtKind;

    public override EquipmentType Code => VersionCode.ToEquipmentCode();

    public int GetClientSlotsCount => VersionCode < TableKind.TableDouble1 ? 1 : 2;

    /// <summary>True when the table can be locked. Only the player seats guests at such a one.</summary>
    public bool CanBeLocked => _canBeLocked;

    /// <summary>Where the waiter stands when he serves.</summary>
    public PlacementSlotPoint GetServentaCoordinates() => PointOf(View.Value?.WaiterPoint);

    public PlacementSlotPoint GetCleaningCoordinates() => PointOf(View.Value is { } view ? view.CleaningPoint ?? view.WaiterPoint : null);

    /// <summary>Where the waiter goes when he is sent here now.</summary>
    public override PlacementSlotPoint GetAgentCoordinates() =>
        _cleanState is CleanState.Dirty or CleanState.Stained ? GetCleaningCoordinates() : GetServentaCoordinates();

    public override Vector3 GetCounterPosition() => CounterAt(View.Value?.WaiterQueuePoint);

    /// <summary>Where a guest stands beside his chair.</summary>
    public PlacementSlotPoint GetClientTargetCoordinatesAtSlot(int seat) => PointOf(SlotOf(seat)?.ClientTargetPoint);

    public PlacementSlotPoint GetClientChairCoordinatesAtSlot(int seat) => PointOf(SlotOf(seat)?.ClientChairPoint);

    TableView.Slot? SlotOf(int seat) => View.Value is { } view && seat < view.Slots.Length ? view.Slots[seat] : null;

    public void SetTutorialArrow(bool isShown) => _arrow!.IsWanted = isShown;

    protected override void OnWake()
    {
        Disposables.Add(_binding);
        base.OnWake();
        _arrow = new(ArrowTemplate, ArrowsAtOnce, View.Select(static view => view?.HintPoint));
        Disposables.Add(_arrow);
    }

    protected override void OnViewCreated(TableView view)
    {
        _randomizer.RandomizeView(view, Animator.Hash(Id));
        base.OnViewCreated(view);
    }

    /// <summary>Follows a table of the simulation, and forgets the one before. Dispose the result to let it go.</summary>
    public IDisposable BindData(TableViewBindingData table)
    {
        var binding = new CompositeDisposable();
        _binding.Disposable = binding;
        StainTimerView?.Configure(table.StainTimer);
        Show(table.Mode.CombineLatest(table.IsFree, static (mode, isFree) => (mode == TableSelectionMode.Selection, isFree)), ShowChoice);
        Show(table.IsLocked, static (view, isLocked) => view.Animator?.SetBool(_isLocked, isLocked));
        binding.Add(table.DirtKind.Subscribe(kind => _dirtKind = kind));
        Show(table.CleanState, ShowCleanState);
        Show(table.SeatStates, ShowSeats);
        Show(table.SeatIcons, ShowItems);
        for (var i = 0; i < table.Wishes.Count; i++)
        {
            var seat = i;
            binding.Add(table.Wishes[i].CombineLatest(View).Subscribe(shown => shown.Second?.CompositeBubble?.SetWish(seat, shown.First)));
        }
        Play(table.NeedsCleaning, (view, _) => _cleaningHint.HangOver(HintTemplate, view.HintPoint ?? view.Transform));
        Play(table.Cleaned, static (view, _) => view.CleanImpactFx?.Play());
        Play(table.CleaningQueued, static (view, _) =>
        {
            if (view.CleaningQueuedFx is { IsPlaying: false } effect)
                effect.Play();
        });
        Play(table.Clicked, static (view, seat) =>
        {
            view.Animator?.SetTriggerDeferred(_click);
            view.CompositeBubble?.PlayClickAnimation(seat);
        });
        var bubbles = View.Select(static view => view?.CompositeBubble);
        binding.Add(bubbles
            .Select(static bubble => bubble?.Clicked ?? Observable.Never<int>())
            .Switch()
            .DeliverOn(table.Scheduler)
            .Subscribe(table.OnSeatClicked));
        binding.Add(bubbles
            .Select(static bubble => bubble?.IsVisible ?? Observable.Return(false))
            .Switch()
            .DistinctUntilChanged()
            .Subscribe(table.OnBubblesMerged));
        binding.Add(OnClick.DeliverOn(table.Scheduler).Subscribe(_ => table.OnTableClicked()));
        return binding;

        // What the table is, is also shown on a view that comes later; what happens there is not.
        void Show<T>(IObservable<T> state, Action<TableView, T> show) =>
            binding.Add(state.CombineLatest(View).DeliverOn(_scheduler).Subscribe(shown =>
            {
                if (shown.Second.IsAlive())
                    show(shown.Second, shown.First);
            }));

        void Play<T>(IObservable<T> events, Action<TableView, T> play) => binding.Add(events.DeliverOn(_scheduler).Subscribe(one =>
        {
            if (View.Value.IsAlive())
                play(View.Value, one);
        }));
    }

    static void ShowChoice(TableView view, (bool IsOn, bool IsFree) choice)
    {
        view.Animator?.SetBool(_isHighlighted, choice.IsOn);
        view.Animator?.SetBool(_isSelectable, choice.IsFree);
        if (choice is { IsOn: true, IsFree: true })
            view.SelectionFx?.Play();
        else
            view.SelectionFx?.Stop(clear: true);
    }

    void ShowCleanState(TableView view, CleanState state)
    {
        view.SetCleaning(state == CleanState.Cleaning);
        if (state != CleanState.Clean)
            view.ShowDirt(_dirtKind);
        if (state is CleanState.Clean or CleanState.Cleaning)
            _cleaningHint.Release();
        var before = _cleanState;
        _cleanState = state;
        if ((before, state) == (CleanState.Cleaning, CleanState.Clean))
            view.CleanedFx?.Play();
        else if ((before, state) == (CleanState.Clean, CleanState.Dirty))
            view.BecameDirtyFx?.Play();
        view.Animator?.SetInteger(_tableState, (int)state);
    }

    static void ShowSeats(TableView view, (TableSlotState First, TableSlotState Second) seats)
    {
        if (view.Animator is not { } animator)
            return;
        if (HasSatDown(_slotState1, seats.First) | HasSatDown(_slotState2, seats.Second))
            animator.SetTriggerDeferred(_sitEvent);
        animator.SetInteger(_slotState1, (int)seats.First);
        animator.SetInteger(_slotState2, (int)seats.Second);

        bool HasSatDown(int seat, TableSlotState now) => now == TableSlotState.Seated && animator.GetInteger(seat) != (int)now;
    }

    static void ShowItems(TableView view, (Sprite? First, Sprite? Second) items)
    {
        for (var i = 0; i < view.Slots.Length; i++)
            if (view.Slots[i].TableItem is { } item)
                item.Sprite = i == 0 ? items.First : items.Second;
    }

    /// <summary>Lets the table look as if nobody had ever been there, when the station has let it go.</summary>
    public void ResetViewState()
    {
        if (Disposables.IsDisposed)
            return;
        _scheduler.Schedule(() =>
        {
            if (!View.Value.IsAlive())
                return;
            ShowChoice(View.Value, (false, true));
            ShowCleanState(View.Value, CleanState.Clean);
            ShowSeats(View.Value, default);
            ShowItems(View.Value, default);
        });
    }

    protected override void OnUpdate() => _scheduler.Tick();

    protected override void OnDisable()
    {
        if (!CoreHub.IsQuitting)
            _binding.Disposable = null;
    }

    protected override void OnDestroy()
    {
        Tween.Kill(Transform);
        base.OnDestroy();
        _scheduler.Dispose();
    }
}
