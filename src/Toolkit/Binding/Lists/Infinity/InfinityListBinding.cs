using System.Buffers;
using System.Reactive.Disposables;
using Core.Bindings.Components;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>
/// Shows a long list of rows of any size with only as many views as fit the window. Each row is measured once, and again
/// when something in it changes its size; what the player is looking at stays in its place meanwhile.
/// </summary>
/// <remarks>The content is anchored so that it shows the first element when it is at 0.</remarks>
public sealed partial class InfinityListBinding : BaseBinding<IListProperty<BaseListElementData>>, IListElementSelectorHost,
    IPossibleDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
{
    const int None = -1;

    /// <summary>Whether the list stays at its end when elements are added there.</summary>
    [Authored] bool _autoScroll;

    /// <summary>Whether the first element lies at the bottom, or to the right.</summary>
    [Authored] bool _reverseMode;

    /// <summary>Whether the first visible element stays where it is when those before it change their sizes.</summary>
    [Authored] bool _allowSnapping = true;
    [Authored] ScrollController _scrollController = new();

    public BaseListElement? ElementPrefab;

    /// <inheritdoc cref="ListBinding.ElementSelectorComponent"/>
    public Component? ElementSelectorComponent;
    public ListLayoutType LayoutType;

    /// <summary>Free room after every element, the last one included.</summary>
    public float Spacing;

    /// <summary>The number of views that are made in advance.</summary>
    public int PreloadedElements = -1;

    readonly Dictionary<BaseListElementData, CompositeDisposable> _sizeAffectorSubscriptions = [];

    // True for elements that have a size and get another one.
    Dictionary<BaseListElementData, bool> _measureQueue = [], _measured = [];
    Dictionary<BaseListElementData, BaseListElement> _viewsByData = [], _viewsBefore = [];
    bool _measuresAll, _layoutDirty, _placesDirty;

    IListElementSelector _selector = null!;
    IElementPool _elementPool = null!;
    ScrollToAnimator _scrollTo = null!;
    IDisposable? _following;
    MultiTouchDragHandler _dragHandler = null!;
    InteractableTracker _interactable = null!;
    RectTransform _content = null!;
    RectTransform _viewport = null!;
    Transform _shelf = null!;
    Vector2 _contentPivot;
    Vector3 _elementScale;

    float[] _offsets = [];   // where each element begins; the last entry is the length of the content
    float _contentLength;
    int _firstVisible, _lastVisible = None;
    int _anchorIndex = None;
    float _anchorOffset, _lastPosition;
    Vector2 _lastViewportSize;
    (int First, int Last) _rangeOnScreen = (0, None);
    float _positionOnScreen;

    public bool IsVertical => LayoutType == ListLayoutType.Vertical;

    /// <summary>How far the list is scrolled; it grows towards later elements.</summary>
    public float ContentPosition
    {
        get => IsVertical ? _content.AnchoredPosition.Y : -_content.AnchoredPosition.X;
        set
        {
            var present = _content.AnchoredPosition;
            _content.AnchoredPosition = IsVertical ? new(present.X, value) : new(-value, present.Y);
        }
    }

    int Axis => IsVertical ? 1 : 0;

    float ViewportLength => _viewport.Rect.Size[Axis];

    int Count => TypedProperty?.Count ?? 0;

    bool IsLaidOut => _offsets.Length > 0;

    string IListElementSelectorHost.PropertyName => PropertyName;

    public bool UsesSelector(IListElementSelector selector) => selector == ElementSelectorComponent.FindSelector();

    protected override void OnWake()
    {
        _selector = ElementSelectorComponent.FindSelector() ?? new SinglePrefabElementSelector(ElementPrefab, PreloadedElements);
        var template = _selector.GetDescriptor(null)?.Prefab;
        template.SwitchOffInScene();
        _scrollTo = new(this);
        _dragHandler = new(_ => _scrollController.StopMovement(), HandleBeginDrag, HandleDrag, _ => _scrollController.EndDrag());
        _scrollController.IsVertical = IsVertical;
        if (!_scrollController.Content.IsAlive() || !_scrollController.Viewport.IsAlive())
        {
            Log.Error($"{this.GetFullPath()}.Content || Viewport cant be null", this);
            Enabled = false;
            return;
        }
        (_content, _viewport) = (_scrollController.Content, _scrollController.Viewport);
        _scrollController.OnMovedByUser += _scrollTo.Stop;

        _elementScale = template?.Transform.LocalScale ?? Vector3.One;
        if (_reverseMode)
            Mirror();
        _contentPivot = _content.Pivot;
        _content.Pivot = new(0, 1);
        _shelf = _content.AddShelf();
        _elementPool = _selector.CreatePool(_shelf);

        base.OnWake();
        SubscribeListEvents();
        _interactable = this.GetOrAddComponent<InteractableTracker>();
        _interactable.OnInteractableStateChanged += HandleInteractableChanged;
    }

    /// <summary>Turns the list about its middle and the views back again.</summary>
    void Mirror()
    {
        var area = (RectTransform)Transform;
        var (min, max) = (area.OffsetMin, area.OffsetMax);
        area.Pivot = new(0.5f);
        (area.OffsetMin, area.OffsetMax) = (min, max);
        var mirror = IsVertical ? new Vector3(1, -1, 1) : new Vector3(-1, 1, 1);
        area.LocalScale *= mirror;
        _elementScale *= mirror;
    }

    public override void CheckContent(Action<string> report)
    {
        base.CheckContent(report);
        ListTemplates.Check(this, typeof(ListProperty<>), ElementPrefab, ElementSelectorComponent, report);
    }

    protected override void OnEnable()
    {
        _scrollController.BindScrollbar();
        _dragHandler.Reset();
    }

    protected override void OnDisable()
    {
        _scrollController.UnbindScrollbar();
        _scrollController.EndDrag();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        UnsubscribeListEvents();
        UnwatchAll();
        DropOffsets();
    }

    protected override void OnForceUpdate()
    {
        var before = Property;
        UnsubscribeListEvents();
        base.OnForceUpdate();
        SubscribeListEvents();
        if (Property == before)
            return;
        HandleClear();
        UnwatchAll();
        // Views that wait still hold on to the list that they were made for.
        _shelf.SceneObject.Destroy();
        _shelf = _content.AddShelf();
        _elementPool = _selector.CreatePool(_shelf);
        OnValueUpdated(true);
    }

    protected override void OnValueUpdated(bool instant) => (_measuresAll, _layoutDirty) = (true, true);

    protected override void OnLateUpdate() => RebuildElements(true);

    /// <summary>Does the work of a frame: measures, scrolls, and shows what has come into the window.</summary>
    void RebuildElements(bool rememberAnchor)
    {
        if (!HasViewport())
            return;
        bool changed = MeasureAndLayout();
        StepScrolling(changed);
        if (changed)
            _scrollTo.ComputeTarget();
        _placesDirty |= _lastViewportSize != _viewport.Rect.Size;
        if (UpdateVisibleWindow())
            PlaceVisibleElements();
        if (rememberAnchor)
            RememberAnchor();
        bool hasMoved = _placesDirty;
        _placesDirty = false;
        _lastPosition = ContentPosition;
        _lastViewportSize = _viewport.Rect.Size;
        RefreshOffScreenStates(hasMoved);
    }

    /// <summary>Whether the window has a size. One that has just opened may not have been laid out yet.</summary>
    bool HasViewport()
    {
        if (HasSize(_viewport))
            return true;
        _viewport.RebuildNearestLayout();
        return HasSize(_viewport);

        static bool HasSize(RectTransform area) => area.GetWidth() > MathTools.Epsilon && area.GetHeight() > MathTools.Epsilon;
    }

    bool MeasureAndLayout()
    {
        if (!_layoutDirty && _measureQueue.Count == 0)
            return false;
        _layoutDirty = true;   // until all is measured: a failure must not leave the old places behind
        MeasureElements();
        _layoutDirty = false;
        LayOut();
        return true;
    }

    void MeasureElements()
    {
        // What measuring itself queues again has to wait for the next frame.
        (_measureQueue, _measured) = (_measured, _measureQueue);
        try
        {
            foreach (var (data, isOther) in _measured)
                MeasureElement(data, isOther);
            for (int i = 0; _measuresAll && i < Count; i++)
                MeasureElement(TypedProperty![i], false);
        }
        finally
        {
            _selector.EndMeasure();
            _measured.Clear();
            _measuresAll = false;
        }
    }

    void MeasureElement(BaseListElementData data, bool isOther)
    {
        // What another list has found out is old when that list was closed.
        bool isOld = data.IsSizeWatched && !_sizeAffectorSubscriptions.ContainsKey(data);
        if (isOther || isOld || data.Size == default)
        {
            var (size, view) = _selector.Measure(data);
            if (view != null)
            {
                size *= new Vector2(view.Transform.LocalScale.X, view.Transform.LocalScale.Y);
                WatchSizeAffectors(data, view);
            }
            data.Size = size;
        }
        if (_viewsByData.TryGetValue(data, out var shown))
            shown.Fill(data);
    }

    void LayOut()
    {
        int count = Count;
        if (_offsets.Length <= count)
        {
            DropOffsets();
            _offsets = ArrayPool<float>.Shared.Rent(count + 1);
        }
        float offset = 0;
        for (int i = 0; i < count; i++)
        {
            _offsets[i] = offset;
            offset += SizeAt(i) + Spacing;
        }
        _offsets[count] = offset;
        _contentLength = offset;
        _placesDirty = true;
        if (IsVertical)
            _content.SetHeight(_contentLength);
        else
            _content.SetWidth(_contentLength);
    }

    float SizeAt(int index) => TypedProperty![index].Size[Axis];

    void DropOffsets()
    {
        if (IsLaidOut)
            ArrayPool<float>.Shared.Return(_offsets);
        _offsets = [];
        _contentLength = 0;
    }

    void WatchSizeAffectors(BaseListElementData data, BaseListElement view)
    {
        if (view.SizeAffectors.Count == 0 || _sizeAffectorSubscriptions.ContainsKey(data))
            return;
        var subscriptions = new CompositeDisposable();
        foreach (var binding in view.SizeAffectors)
        {
            if (binding.Property is { } property)
                subscriptions.Add(property.SubscribeOnValueChanged(_ => MeasureAgain(data)));
        }
        _sizeAffectorSubscriptions.Add(data, subscriptions);
        data.IsSizeWatched = true;
        data.OnRemove += UnwatchSizeAffectors;
    }

    void UnwatchSizeAffectors(BaseListElementData data)
    {
        if (_sizeAffectorSubscriptions.Remove(data, out var subscriptions))
            subscriptions.Dispose();
    }

    void UnwatchAll()
    {
        foreach (var (data, subscriptions) in _sizeAffectorSubscriptions)
        {
            subscriptions.Dispose();
            data.OnRemove -= UnwatchSizeAffectors;
        }
        _sizeAffectorSubscriptions.Clear();
    }

    void MeasureAgain(BaseListElementData data) => _measureQueue[data] = true;

    void StepScrolling(bool changed)
    {
        bool isBarDragged = _scrollController.IsScrollbarDragged;
        if (isBarDragged)
            _scrollTo.Stop();
        // The wheel and the scroll bar have moved the content since the last frame, and the anchor goes along.
        _anchorOffset += ContentPosition - _lastPosition;

        float before = ContentPosition;
        _scrollTo.Tick();
        _scrollController.UpdateScrolling();
        if (_allowSnapping && (changed || !isBarDragged) && _anchorIndex >= 0 && _anchorIndex < Count)
            ContentPosition = ContentPosition - before + _anchorOffset + _offsets[_anchorIndex];
        _scrollTo.TryLaunch();
    }

    void RememberAnchor()
    {
        _anchorIndex = _lastVisible >= _firstVisible ? _firstVisible : None;
        if (_anchorIndex != None)
            _anchorOffset = ContentPosition - _offsets[_anchorIndex];
    }

    /// <summary>The elements that meet the window. The search starts from those of the last frame.</summary>
    (int First, int Last) ComputeVisibleRange()
    {
        int count = Count;
        if (!IsLaidOut || count == 0)
            return (0, None);
        float start = ContentPosition, end = start + ViewportLength;
        if (_contentLength < ViewportLength)
            return (0, count - 1);

        int first = Math.Clamp(_firstVisible, 0, count - 1);
        while (first > 0 && _offsets[first] >= start)
            first--;
        while (first < count - 1 && _offsets[first + 1] < start)
            first++;

        int last = Math.Clamp(_lastVisible, 0, count - 1);
        while (last > 0 && _offsets[last] >= end)
            last--;
        while (last < count - 1 && _offsets[last + 1] < end)
            last++;
        return (first, last);
    }

    bool UpdateVisibleWindow()
    {
        var range = ComputeVisibleRange();
        if (!_placesDirty && range == (_firstVisible, _lastVisible))
            return false;
        (_firstVisible, _lastVisible) = range;

        // Views stay with their elements; those that are free now serve the elements that have come.
        (_viewsByData, _viewsBefore) = (_viewsBefore, _viewsByData);
        for (int i = _firstVisible; i <= _lastVisible; i++)
        {
            var data = TypedProperty![i];
            if (_viewsBefore.Remove(data, out var view))
                _viewsByData.Add(data, view);
        }
        ReturnViews(_viewsBefore);
        // A row that comes into the window may change the list.
        for (int i = _firstVisible; i <= _lastVisible && i < Count; i++)
            ShowElement(TypedProperty![i]);
        return true;
    }

    void ShowElement(BaseListElementData data)
    {
        if (_viewsByData.ContainsKey(data) || _elementPool.Rent(data) is not { } view)
            return;
        view.Transform.LocalScale = _elementScale;
        if (view.Transform is RectTransform area)
            area.Pivot = new(0.5f);
        bool isNew = view.Data == null;
        view.Fill(data);
        if (isNew)
            view.SceneObject.SetActive(true);
        _viewsByData[data] = view;
        view.Transform.SetParent(_content, keepWorldPlace: false);
    }

    void ReturnViews(Dictionary<BaseListElementData, BaseListElement> views)
    {
        foreach (var view in views.Values)
            ReturnView(view);
        views.Clear();
    }

    void ReturnView(BaseListElement view)
    {
        bool isShown = view.SceneObject.ActiveSelf;
        _elementPool.Return(view);
        view.SceneObject.SetActive(isShown);
        view.Leave();
    }

    void PlaceVisibleElements()
    {
        for (int i = _firstVisible; i <= _lastVisible && i < Count; i++)
        {
            if (_viewsByData.TryGetValue(TypedProperty![i], out var view))
                view.Transform.LocalPosition = GetElementPosition(view, i);
        }
    }

    /// <summary>
    /// The place of an element. Across the list, and in a list that does not fill the window, elements lie where the content's pivot was
    /// authored.
    /// </summary>
    Vector3 GetElementPosition(BaseListElement view, int index)
    {
        var size = TypedProperty![index].Size;
        var room = _viewport.Rect.Size;
        var spare = IsVertical ? room - new Vector2(size.X, _contentLength) : room - new Vector2(_contentLength, size.Y);
        bool isShort = _contentLength < ViewportLength;
        var place = IsVertical ? new Vector2(0, -_offsets[index]) : new Vector2(_offsets[index], 0);
        if (!IsVertical || isShort)
            place.Y += spare.Y * (_contentPivot.Y - 1);
        if (IsVertical || isShort)
            place.X += spare.X * _contentPivot.X;
        if (view.Transform is RectTransform area)
            place += size * (area.Pivot - new Vector2(0, 1));
        return new(place, 0);
    }

    /// <summary>Tells the elements how much of them the player sees. Beyond the old and the new window nothing is different.</summary>
    void RefreshOffScreenStates(bool all)
    {
        float start = ContentPosition, end = start + ViewportLength;
        if (!all && Math.Abs(start - _positionOnScreen) < 1e-5f)
            return;
        int first = all ? 0 : Math.Min(_firstVisible, _rangeOnScreen.First);
        int last = all ? Count - 1 : Math.Max(_lastVisible, _rangeOnScreen.Last);
        // Whoever hears of it may change the list.
        for (int i = first; i <= last && i < Count && i + 1 < _offsets.Length; i++)
            TypedProperty![i].UpdateOffScreen(start, end, _offsets[i], _offsets[i + 1], float.MaxValue);
        (_rangeOnScreen, _positionOnScreen) = ((_firstVisible, _lastVisible), start);
    }
}

public enum ListLayoutType
{
    Vertical = 0,
    Horizontal = 1,
}
