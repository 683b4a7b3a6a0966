using System.Reactive.Disposables;
using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// A few things in a row that the player turns like a toy: it follows his hand, runs on when he lets go, and always comes to rest
/// on one of them. Places count in items: the third one stands at 2. Where that is on the screen says whoever derives from it.
/// </summary>
public abstract class AdvancedScrollView<TItem, TView> : Selectable, IDragHandler, IScrollHandler where TItem : class where TView : class
{
    const float Overscroll = 0.3f;          // beyond the first and the last item, in a row that has ends
    const float SelectionReach = 0.3f;      // so near to an item it counts as chosen
    const float StepReach = 0.1f;
    const float VelocityFollowSpeed = 30;   // a second

    /// <summary>Items a second.</summary>
    public float MaxScrollVelocity = float.PositiveInfinity;

    /// <summary>Items a second, each second.</summary>
    public float Deceleration = 1;

    /// <summary>Seconds of a step, and of the glide that ends a run.</summary>
    public float ButtonSmoothTime = 0.2f, InertiaSmoothTime = 0.4f;

    /// <summary>Slower than this it comes to rest on the item before it, or on the one behind it.</summary>
    public float ForwardVelLockingThreshold = 0.3f, BackVelLockingThreshold = 0.01f;

    /// <summary>A quick run ends rather on the next item than on the nearest: by so many seconds of its speed, and at most so far.</summary>
    public float RoundingShiftByVelocity = 0.2f, MaxRoundingShift = 0.2f;

    /// <summary>Whoever wants to go beyond the end gets a push instead.</summary>
    public float ShowNextBoundaryVelocity = 1;

    protected readonly CompositeDisposable Disposables = [];
    readonly List<AsyncEntry> _entries = [];
    readonly ReactiveValue<bool> _isInitialized = new(), _canScroll = new(true), _isLockedOnValue = new(true);
    readonly ReactiveValue<ScrollMode> _mode = new();
    readonly ReactiveValue<float> _rawPosition = new(), _velocity = new();
    readonly ReactiveValue<int> _selectedIndex = new(-1);
    readonly ReactiveValue<TItem?> _selectedItem = new();
    readonly ReactiveValue<TView?> _selectedView = new();
    float _targetPosition, _smoothTime, _measuredPosition;

    /// <summary>An item, and what shows it once that is loaded.</summary>
    protected sealed class AsyncEntry(TItem item)
    {
        public TItem Item { get; } = item;

        public TView? View { get; set; }
    }

    protected IReadOnlyList<AsyncEntry> AsyncEntries => _entries;

    /// <summary>The first view is there.</summary>
    public IReadOnlyReactiveValue<bool> IsInitialized => _isInitialized;

    /// <summary>The player may move it.</summary>
    public IReadOnlyReactiveValue<bool> CanScroll => _canScroll;

    public IReadOnlyReactiveValue<ScrollMode> Mode => _mode;

    public IReadOnlyReactiveValue<bool> IsLockedOnValue => _isLockedOnValue;

    public IReadOnlyReactiveValue<float> RawPosition => _rawPosition;

    /// <summary>Items a second.</summary>
    public IReadOnlyReactiveValue<float> Velocity => _velocity;

    /// <summary>-1 between two items. While it glides onto one, that is chosen already.</summary>
    public IReadOnlyReactiveValue<int> SelectedIndex => _selectedIndex;

    public IReadOnlyReactiveValue<TItem?> SelectedItem => _selectedItem;

    public IReadOnlyReactiveValue<TView?> SelectedView => _selectedView;

    /// <summary>After the last item comes the first.</summary>
    protected abstract bool CanWrapAround { get; }

    protected abstract IEnumerable<TItem> GetItems();

    protected abstract Task<TView> LoadAndBindView(int index);

    /// <summary>By how many items a drag moves it backwards.</summary>
    protected abstract float GetDragDelta(PointerEvent e);

    protected abstract void LayoutItems(float position);

    protected virtual int CalculateInitialIndexInternal() => 0;

    int Count => _entries.Count;

    /// <summary>Once, when its items are known.</summary>
    protected virtual void InitScrollView()
    {
        foreach (var item in GetItems())
            _entries.Add(new(item));
        var initial = CalculateInitialIndexInternal();
        _targetPosition = _measuredPosition = initial;
        SetPosition(initial);
        LoadViewsAsync(initial).Forget();
    }

    /// <summary>First what is seen, then what lies further and further away.</summary>
    async Task LoadViewsAsync(int initial)
    {
        for (var i = 0; i < Count; i++)
        {
            var step = (i + 1) / 2;
            var index = ((initial + (i % 2 == 1 ? step : -step)) % Count + Count) % Count;
            try
            {
                _entries[index].View = await LoadAndBindView(index);
            }
            catch (Exception e)
            {
                if (IsDestroyed)
                    return;
                Prod.LogException(e);
                continue;   // the others can be seen all the same
            }
            if (IsDestroyed)
                return;
            _isInitialized.Value = true;
            ShowSelection();
        }
    }

    public void SetCanScroll(bool canScroll) => _canScroll.Value = canScroll;

    public void ScrollToIndex(int index, float smoothTime)
    {
        if (Count > 0)
            GlideTo(Math.Clamp(index, 0, Count - 1), smoothTime);
    }

    public void ApplyVelocity(float velocity)
    {
        if (_mode.Value != ScrollMode.Drag)
            _velocity.Value += velocity;
    }

    /// <summary>One item on. Nothing happens while it moves.</summary>
    public void ShowNext() => Step(1);

    public void ShowPrev() => Step(-1);

    void Step(int direction)
    {
        if (!_canScroll.Value || _mode.Value != ScrollMode.Discrete || Count == 0)
            return;
        var next = direction * MathF.Ceiling(direction * _targetPosition + StepReach);
        if (!CanWrapAround && (next < 0 || next > Count - 1))
        {
            _velocity.Value += direction * ShowNextBoundaryVelocity;
            SetMode(ScrollMode.Inertia);
            return;
        }
        GlideTo(next, ButtonSmoothTime);
    }

    void GlideTo(float position, float smoothTime)
    {
        (_targetPosition, _smoothTime) = (position, smoothTime);
        SetMode(ScrollMode.Discrete);
        ShowSelection();
    }

    void SetMode(ScrollMode mode)
    {
        _mode.Value = mode;
        _isLockedOnValue.Value = mode == ScrollMode.Discrete;
    }

    public void OnDrag(PointerEvent e)
    {
        if (!_canScroll.Value || Count == 0)
            return;
        if (_mode.Value != ScrollMode.Drag)
        {
            SetMode(ScrollMode.Drag);
            _velocity.Value = 0;
            _measuredPosition = _rawPosition.Value;
        }
        SetPosition(KeepInside(_rawPosition.Value - GetDragDelta(e)));
    }

    /// <summary>Each turn of the wheel is a step.</summary>
    public void OnScroll(PointerEvent e)
    {
        if (MathF.Sign(e.ScrollDelta.X - e.ScrollDelta.Y) is not 0 and var direction)
            Step(direction);
    }

    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);
        LetGo();
    }

    void LetGo()
    {
        if (_mode.Value == ScrollMode.Drag)
            SetMode(ScrollMode.Inertia);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // The release can be lost, when a window comes in between.
        if (_mode.Value == ScrollMode.Drag && CoreHub.Core.IsAlive() && !CoreHub.Input.IsMousePressed)
            LetGo();
        var seconds = Time.UnscaledDelta;
        if (Count == 0 || seconds <= 0)
            return;
        switch (_mode.Value)
        {
            case ScrollMode.Drag:
                MeasureVelocity(seconds);
                break;
            case ScrollMode.Inertia:
                UpdateInertia(seconds);
                break;
            default:
                UpdateDiscrete(seconds);
                break;
        }
    }

    void MeasureVelocity(float seconds)
    {
        var measured = (_rawPosition.Value - _measuredPosition) / seconds;
        _measuredPosition = _rawPosition.Value;
        var velocity = _velocity.Value + (measured - _velocity.Value) * Math.Min(1, seconds * VelocityFollowSpeed);
        _velocity.Value = Math.Clamp(velocity, -MaxScrollVelocity, MaxScrollVelocity);
    }

    void UpdateInertia(float seconds)
    {
        var velocity = _velocity.Value;
        velocity -= Math.Clamp(velocity, -seconds * Deceleration, seconds * Deceleration);
        var moved = _rawPosition.Value + velocity * seconds;
        var position = KeepInside(moved);
        if (position != moved)
            velocity = 0;
        _velocity.Value = velocity;
        SetPosition(position);

        var shift = Math.Clamp(velocity * RoundingShiftByVelocity, -MaxRoundingShift, MaxRoundingShift);
        var rest = MathF.Round(position + shift);
        if (!CanWrapAround)
            rest = Math.Clamp(rest, 0, Count - 1);
        if (Math.Abs(velocity) < ((rest - position) * velocity > 0 ? ForwardVelLockingThreshold : BackVelLockingThreshold))
            GlideTo(rest, InertiaSmoothTime);
    }

    void UpdateDiscrete(float seconds)
    {
        if (_rawPosition.Value == _targetPosition)
            return;
        var velocity = _velocity.Value;
        var position = Smoothing.Follow(_rawPosition.Value, _targetPosition, ref velocity, _smoothTime, seconds);
        _velocity.Value = velocity;
        SetPosition(position);
    }

    float KeepInside(float position) => CanWrapAround ? position : Math.Clamp(position, -Overscroll, Count - 1 + Overscroll);

    void SetPosition(float position)
    {
        _rawPosition.Value = position;
        LayoutItems(position);
        ShowSelection();
    }

    void ShowSelection()
    {
        var (index, distance) = FindNearest(NormalizePosition(_mode.Value == ScrollMode.Discrete ? _targetPosition : _rawPosition.Value));
        _selectedIndex.Value = Count > 0 && distance < SelectionReach ? index : -1;
        var entry = _selectedIndex.Value >= 0 && _selectedIndex.Value < Count ? _entries[_selectedIndex.Value] : null;
        (_selectedItem.Value, _selectedView.Value) = (entry?.Item, entry?.View);
    }

    (int Index, float Distance) FindNearest(float position)
    {
        var index = (int)MathF.Round(position);
        if (index == Count)
            index = 0;
        return (index, GetDistance(position, index));
    }

    /// <summary>From 0 to the number of items.</summary>
    protected float NormalizePosition(float position) => CanWrapAround && Count > 0 ? (position % Count + Count) % Count : position;

    /// <summary>The shorter way round.</summary>
    protected float GetOffset(float from, float to)
    {
        var way = to - from;
        return !CanWrapAround || Count == 0 ? way : way > Count / 2f ? way - Count : way < -Count / 2f ? way + Count : way;
    }

    protected float GetDistance(float a, float b) => Math.Abs(GetOffset(a, b));

    protected override void OnDestroy()
    {
        Disposables.Dispose();
        base.OnDestroy();
    }
}
