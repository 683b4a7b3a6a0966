using Core.Bindings.Components;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>
/// Shows a long list as a grid of equal cells with only as many views as fit the window of its <see cref="ScrollRect"/>.
/// Each view serves every so many cells, so that scrolling fills only those that have come into the window.
/// </summary>
public abstract class BaseInfinityGridBinding<TList, TView> : BaseBinding<TList>
    where TList : class, IProperty
    where TView : Behaviour
{
    const float ShortestTime = 0.5f, LongestTime = 1;

    public TView? ElementPrefab;
    public ListLayoutType LayoutType;

    /// <summary>The size of a cell; 0 takes that of the template.</summary>
    public Vector2 CellSize = new(100);

    /// <summary>Whether views lie in the upper left of their cells, wherever their pivots are.</summary>
    public bool IgnoreElementPivot = true;

    /// <summary>Whether views get the size of the cells.</summary>
    public bool ResizeElement;
    public Padding Padding;
    public Vector2 Spacing;

    /// <summary>The number of lines before and after the window that are prepared as well.</summary>
    public int PreloadLines = -1;

    /// <summary>The number of cells side by side in a vertical grid.</summary>
    public int Columns = 5;

    /// <summary>The number of cells below each other in a horizontal grid.</summary>
    public int Rows = 5;

    /// <summary>Where a cell that is scrolled to comes to rest: 0 at the start of the window, 1 at its end.</summary>
    public float AutoScrollPivot = 0.5f;
    public EaseType AutoscrollEaseType = EaseType.Lerp;

    readonly List<TView> _elementPool = [];
    readonly ScrollPort _port = new();

    Transform? _shelf;
    Vector2 _lastViewportSize;
    int _firstShownIndex;
    bool _needsRebuild;
    IDisposable? _following;

    public event Action? OnElementsCountChanged;

    protected abstract int Count { get; }

    protected bool HasScrollView => _port.View != null;

    protected IReadOnlyList<TView> Views => _elementPool;

    bool IsVertical => _port.IsVertical;

    int Axis => _port.Axis;

    /// <summary>The number of cells in a line.</summary>
    protected int LineSize => Math.Max(1, IsVertical ? Columns : Rows);

    protected float CellLength => CellSize[Axis];

    /// <summary>The distance from the start of one line to that of the next.</summary>
    protected float Pitch => CellSize[Axis] + Spacing[Axis];

    protected float StartPadding => IsVertical ? Padding.Top : Padding.Left;

    protected float EndPadding => IsVertical ? Padding.Bottom : Padding.Right;

    protected float ViewportLength => _port.Length;

    /// <summary>How far the grid is scrolled; it grows towards later cells.</summary>
    protected float ScrollDistance => _port.Distance;

    /// <summary>The number of lines beyond each end of the window that have views.</summary>
    protected virtual int ExtraLines => 0;

    protected override void OnWake()
    {
        _port.IsVertical = LayoutType == ListLayoutType.Vertical;
        if (!_port.Open(this))
            return;
        if (ElementPrefab?.Transform is RectTransform template)
        {
            var size = Vector2.Max(template.GetSize(), Vector2.One);
            CellSize = new(CellSize.X > MathTools.Epsilon ? CellSize.X : size.X, CellSize.Y > MathTools.Epsilon ? CellSize.Y : size.Y);
        }
        ElementPrefab.SwitchOffInScene();

        base.OnWake();
        SubscribeListEvents();
        _port.View?.Changed.Add(OnScrollChange);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        UnsubscribeListEvents();
        _port.View?.Changed.Remove(OnScrollChange);
        _port.Close();
    }

    protected override void OnForceUpdate()
    {
        var before = TypedProperty;
        UnsubscribeListEvents();
        base.OnForceUpdate();
        SubscribeListEvents();
        // The views belong to the list that they were made for.
        if (before != TypedProperty)
            ResizePool(0);
    }

    void SubscribeListEvents() => _following = TypedProperty is { } list ? Follow(list) : null;

    void UnsubscribeListEvents() => _following?.Dispose();

    /// <summary>Hears of every change of the list until the result is disposed.</summary>
    protected abstract IDisposable Follow(TList list);

    protected override void OnValueUpdated(bool instant) => MarkChanged();

    protected void MarkChanged() => _needsRebuild = true;

    protected void AnnounceCount() => OnElementsCountChanged?.Invoke();

    protected override void OnUpdate()
    {
        if (_lastViewportSize != _port.Viewport.Rect.Size)
            MarkChanged();
        RebuildIfNeeded();
        _port.Advance();
        RefreshOffScreenStates(false);
    }

    // A grid that opens now is drawn in this very frame.
    protected override void OnLateUpdate() => RebuildIfNeeded();

    protected void RebuildIfNeeded()
    {
        if (!_needsRebuild)
            return;
        _needsRebuild = false;
        RebuildElements();
    }

    void RebuildElements()
    {
        if (TypedProperty == null)
            return;
        if (ViewportLength <= MathTools.Epsilon)
            _port.Viewport.RebuildNearestLayout();
        if (ViewportLength <= MathTools.Epsilon)
        {
            _needsRebuild = true;
            return;
        }

        _lastViewportSize = _port.Viewport.Rect.Size;
        ResizePool(((int)(ViewportLength / Pitch) + 2 + 2 * ExtraLines) * LineSize);
        ResizeContent();
        _firstShownIndex = GetFirstShownIndex();
        for (int i = 0; i < _elementPool.Count; i++)
            PlaceElement(_firstShownIndex + i);
        AnnounceCount();
        RefreshOffScreenStates(true);
    }

    void ResizePool(int count)
    {
        for (int i = _elementPool.Count - 1; i >= count; i--)
        {
            _elementPool[i].SceneObject.SetActive(false);
            _elementPool[i].SceneObject.Destroy();
            _elementPool.RemoveAt(i);
        }
        while (_elementPool.Count < count)
        {
            var view = ElementPrefab.Spawn<TView>(_shelf ??= Transform.AddShelf(), activated: false)
                ?? throw new InvalidOperationException($"{GetHierarchyPath()} has no template for its cells.");
            view.Transform.LocalScale = Vector3.One;
            if (ResizeElement)
                (view.Transform as RectTransform)?.SetSize(CellSize);
            PrepareView(view);
            view.SceneObject.SetActive(true);
            _elementPool.Add(view);
        }
    }

    /// <summary>Called for a new view, which is still switched off.</summary>
    protected virtual void PrepareView(TView view) { }

    void ResizeContent()
    {
        int lines = DivideUp(Count, LineSize);
        float cells = (int)(CellLength * lines + Spacing[Axis] * (lines - 1));
        float length = StartPadding + Math.Max(cells, 0) + EndPadding;
        if (IsVertical)
            _port.Content.SetHeight(length);
        else
            _port.Content.SetWidth(length);
        _port.Distance = Math.Clamp(ScrollDistance, 0, length);
    }

    static int DivideUp(int a, int b) => (a + b - 1) / b;

    int GetFirstShownIndex()
    {
        int line = (int)MathF.Floor((ScrollDistance - StartPadding) / Pitch) - ExtraLines;
        return LineSize * Math.Clamp(line, 0, DivideUp(Math.Max(0, Count - _elementPool.Count), LineSize));
    }

    protected bool IsShown(int index) =>
        index >= _firstShownIndex && index < Math.Min(Count, _firstShownIndex + _elementPool.Count);

    /// <summary>The view that serves this cell whenever it is in the window.</summary>
    protected TView ViewAt(int index) => _elementPool[index % _elementPool.Count];

    void OnScrollChange(Vector2 position)
    {
        RebuildIfNeeded();
        int first = GetFirstShownIndex(), before = _firstShownIndex;
        if (first == before || Count == 0)
            return;
        _firstShownIndex = first;
        for (int i = first; i < first + _elementPool.Count; i++)
        {
            if (i < before || i >= before + _elementPool.Count)
                PlaceElement(i);
        }
    }

    protected void PlaceElement(int index)
    {
        var view = ViewAt(index);
        if (index < Count)
            ShowElement(view, index);
        view.Transform.SetParent(index < Count ? _port.Content : _shelf, keepWorldPlace: false);
        view.Transform.LocalPosition = GetElementPosition(view, index);
    }

    protected abstract void ShowElement(TView view, int index);

    Vector3 GetElementPosition(TView view, int index)
    {
        int slot = index % LineSize, line = index / LineSize;
        var (column, row) = IsVertical ? (slot, line) : (line, slot);
        var step = CellSize + Spacing;
        var corner = new Vector2(_port.Content.Rect.X, _port.Content.Rect.YMax);
        var place = corner + new Vector2(step.X * column + Padding.Left, -step.Y * row - Padding.Top);
        if (IgnoreElementPivot && view.Transform is RectTransform area)
            place += area.GetSize() * (area.Pivot - new Vector2(0, 1));
        return new(place, 0);
    }

    protected void ScrollToElement(int index, float time, EaseType ease)
    {
        if (!HasScrollView)
            return;
        RebuildIfNeeded();
        float hidden = Math.Max(0, _port.Hidden);
        float target = Math.Clamp(Pitch * (index / LineSize + AutoScrollPivot) - AutoScrollPivot * ViewportLength, 0, hidden);
        if (hidden == 0 || Math.Abs(time) <= MathTools.Epsilon)
            time = 0;
        else if (time < 0)
            time = Math.Clamp(Math.Abs((target - ScrollDistance) / ViewportLength), ShortestTime, LongestTime);

        _port.ScrollTo(target, time, ease == EaseType.Unknown ? AutoscrollEaseType : ease);
        if (time != 0)
            return;
        OnScrollChange(default);
        RefreshOffScreenStates(true);
    }

    /// <summary>Tells the elements how much of them the player sees.</summary>
    /// <param name="force">Whether they are told also when nothing has moved.</param>
    protected virtual void RefreshOffScreenStates(bool force) { }
}
