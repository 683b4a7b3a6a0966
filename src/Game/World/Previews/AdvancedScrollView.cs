using System.Reactive.Disposables;
using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Shows a few items in a row that the player turns like a toy: the row follows his hand, runs on when he lets go, and always comes to
/// rest on an item. Positions count in items: the third one stands at 2. Derived classes say where that is on the screen.
/// </summary>
public abstract class AdvancedScrollView<TItem, TView> : Selectable, IDragHandler, IScrollHandler where TItem : class where TView : class
{
    const float Overscroll = 0.3f;          // how far a row with ends can be pulled beyond them
    const float SelectionReach = 0.3f;      // how near to an item the row has to stand for it to be selected
    const float StepReach = 0.1f;           // how near to an item a step counts as having begun there
    const float VelocityFollowSpeed = 30;   // how quickly the measured speed follows that of the hand, a second

    /// <summary>The highest speed of a run, in items a second.</summary>
    public float MaxScrollVelocity = float.PositiveInfinity;

    /// <summary>By how much a run becomes slower, in items a second each second.</summary>
    public float Deceleration = 1;

    /// <summary>How long a step to the next item takes, in seconds.</summary>
    public float ButtonSmoothTime = 0.2f;

    /// <summary>How long the glide onto an item takes that ends a run, in seconds.</summary>
    public float InertiaSmoothTime = 0.4f;

    /// <summary>The speed below which a run ends on the item to which it leads, in items a second.</summary>
    public float ForwardVelLockingThreshold = 0.3f;

    /// <summary>The speed below which a run ends on the item from which it comes, in items a second.</summary>
    public float BackVelLockingThreshold = 0.01f;

    /// <summary>How strongly a quick run prefers the next item to the nearest one, in seconds of its speed.</summary>
    public float RoundingShiftByVelocity = 0.2f;

    /// <summary>How strongly a run prefers the next item to the nearest one at most, in items.</summary>
    public float MaxRoundingShift = 0.2f;

    /// <summary>The speed of the push that a step beyond the end gives instead, in items a second.</summary>
    public float ShowNextBoundaryVelocity = 1;

    protected readonly CompositeDisposable Disposables = [];
    readonly List<AsyncEntry> _entries = [];
    readonly ReactiveValue<bool> _isInitialized = new();
    readonly ReactiveValue<bool> _canScroll = new(true);
    readonly ReactiveValue<bool> _isLockedOnValue = new(true);
    readonly ReactiveValue<ScrollMode> _mode = new();
    readonly ReactiveValue<float> _rawPosition = new();
    readonly ReactiveValue<float> _velocity = new();
    readonly ReactiveValue<int> _selectedIndex = new(-1);
    readonly ReactiveValue<TItem?> _selectedItem = new();
    readonly ReactiveValue<TView?> _selectedView = new();
    float _targetPosition, _smoothTime;   // of the present glide
    float _measuredPosition;              // where the row stood when its speed was last measured

    /// <summary>An item, and the view that shows it once that is loaded.</summary>
    protected sealed class AsyncEntry(TItem item)
    {
        public TItem Item { get; } = item;

        public TView? View { get; set; }
    }

    protected IReadOnlyList<AsyncEntry> AsyncEntries => _entries;

    /// <summary>True from when the first view is there.</summary>
    public IReadOnlyReactiveValue<bool> IsInitialized => _isInitialized;

    /// <summary>True while the player can move the row.</summary>
    public IReadOnlyReactiveValue<bool> CanScroll => _canScroll;

    public IReadOnlyReactiveValue<ScrollMode> Mode => _mode;

    /// <summary>True while the row glides onto an item, or rests there.</summary>
    public IReadOnlyReactiveValue<bool> IsLockedOnValue => _isLockedOnValue;

    /// <summary>The position of the row. When it can be turned round and round, this goes on beyond the last item.</summary>
    public IReadOnlyReactiveValue<float> RawPosition => _rawPosition;

    /// <summary>The speed of the row, in items a second.</summary>
    public IReadOnlyReactiveValue<float> Velocity => _velocity;

    /// <summary>The item on which the row rests or onto which it glides. -1 between two items.</summary>
    public IReadOnlyReactiveValue<int> SelectedIndex => _selectedIndex;

    public IReadOnlyReactiveValue<TItem?> SelectedItem => _selectedItem;

    public IReadOnlyReactiveValue<TView?> SelectedView => _selectedView;

    /// <summary>True when the first item comes after the last one.</summary>
    protected abstract bool CanWrapAround { get; }

    protected abstract IEnumerable<TItem> GetItems();

    protected abstract Task<TView> LoadAndBindView(int index);

    /// <summary>By how many items a drag moves the row backwards.</summary>
    protected abstract float GetDragDelta(PointerEvent e);

    /// <summary>Puts all items where they are seen when the row has a certain position.</summary>
    protected abstract void LayoutItems(float position);

    protected virtual int CalculateInitialIndexInternal() => 0;

    int Count => _entries.Count;

    /// <summary>Fills the row. Derived classes call this once, when they know the items.</summary>
    protected virtual void InitScrollView()
    {
        foreach (var item in GetItems())
            _entries.Add(new(item));
        var initial = CalculateInitialIndexInternal();
        _targetPosition = _measuredPosition = initial;
        SetPosition(initial);
        LoadViewsAsync(initial).Forget();
    }

    /// <summary>Loads the view that is seen first, and then those that lie further and further away.</summary>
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
                continue;   // the other items can be seen all the same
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

    /// <summary>Moves the row to the next item, unless it is moving already.</summary>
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
        _targetPosition = position;
        _smoothTime = smoothTime;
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

    /// <summary>Moves the row by an item with each turn of the wheel.</summary>
    public void OnScroll(PointerEvent e)
    {
        var direction = MathF.Sign(e.ScrollDelta.X - e.ScrollDelta.Y);
        if (direction != 0)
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
        // The release of the button can be lost, when a window comes in between.
        if (_mode.Value == ScrollMode.Drag && CoreHub.IsGameRunning && !CoreHub.Input.IsMousePressed)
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
        RestWhenSlow(position, velocity);
    }

    void RestWhenSlow(float position, float velocity)
    {
        var shift = Math.Clamp(velocity * RoundingShiftByVelocity, -MaxRoundingShift, MaxRoundingShift);
        var rest = MathF.Round(position + shift);
        if (!CanWrapAround)
            rest = Math.Clamp(rest, 0, Count - 1);
        var isAhead = (rest - position) * velocity > 0;
        if (Math.Abs(velocity) < (isAhead ? ForwardVelLockingThreshold : BackVelLockingThreshold))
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
        var position = _mode.Value == ScrollMode.Discrete ? _targetPosition : _rawPosition.Value;
        var (index, distance) = FindNearest(NormalizePosition(position));
        var isSelected = Count > 0 && distance < SelectionReach;
        _selectedIndex.Value = isSelected ? index : -1;
        var entry = isSelected && index >= 0 && index < Count ? _entries[index] : null;
        _selectedItem.Value = entry?.Item;
        _selectedView.Value = entry?.View;
    }

    (int Index, float Distance) FindNearest(float position)
    {
        var index = (int)MathF.Round(position);
        if (index == Count)
            index = 0;
        return (index, GetDistance(position, index));
    }

    /// <summary>A position without full turns, from 0 to the number of items.</summary>
    protected float NormalizePosition(float position) => CanWrapAround && Count > 0 ? (position % Count + Count) % Count : position;

    /// <summary>The way from one position to another, on the shorter way round.</summary>
    protected float GetOffset(float from, float to)
    {
        var way = to - from;
        if (!CanWrapAround)
            return way;
        if (way > Count / 2f)
            return way - Count;
        return way < -Count / 2f ? way + Count : way;
    }

    protected float GetDistance(float a, float b) => Math.Abs(GetOffset(a, b));

    protected override void OnDestroy()
    {
        Disposables.Dispose();
        base.OnDestroy();
    }
}
