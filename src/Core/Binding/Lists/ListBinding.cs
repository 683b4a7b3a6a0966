using Core.Bindings.Components;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>
/// Shows every element of a list with a view of its own, placed by the layout of the content. Views whose element stays
/// where it was survive a change of the list. In a <see cref="ScrollRect"/> it also scrolls to elements and lets the
/// player drag them to other places. For long lists there are <see cref="InfinityListBinding"/> and the grids.
/// </summary>
/// <remarks>
/// Without a template the children of its object are the views: they are filled in order. Nothing else should lie
/// among the views, since their places in the tree are their places in the list.
/// </remarks>
public sealed partial class ListBinding : BaseBinding<IListProperty<BaseListElementData>>,
    IBeginDragHandler, IEndDragHandler, IListElementSelectorHost
{
    public BaseListElement? ElementPrefab;

    /// <summary>Beside the list: an <see cref="IListElementSelector"/> that chooses a template for each element.</summary>
    public Component? ElementSelectorComponent;

    /// <summary>The parent of the views; without one it is the content.</summary>
    public SceneObject? Spawner;

    public ScrollPivot AutoScrollPivot;
    public EaseType AutoscrollEaseType = EaseType.Lerp;

    /// <summary>How far the list may have moved while an element was held for it to be dragged.</summary>
    public float DragTolerance = 5;

    /// <summary>Pixels a second while an element is held beyond the end of the window.</summary>
    public float ScrollSpeedByDrag = 100;

    /// <summary>New views lie below the others, in the first place of the tree.</summary>
    public bool NewOnTop;

    // Those that are leaving stay in the list until their animation has ended.
    readonly List<BaseListElement> _elements = [];
    readonly HashSet<BaseListElement> _leavingElements = [];
    readonly List<int> _replacedIndices = [];
    readonly ScrollPort _port = new();

    IListElementSelector _selector = null!;
    bool _isDraggable, _isAnimated, _isHorizontal;

    Vector2 _lastContentPosition, _lastContentSize;
    long _laidOutIn = long.MaxValue;   // the frame in which changed views have their places

    public event Action? OnElementsCountChanged;

    string IListElementSelectorHost.PropertyName => PropertyName;

    public bool UsesSelector(IListElementSelector selector) => selector == ElementSelectorComponent.FindSelector();

    /// <param name="data">None for the default template.</param>
    public BaseListElement? GetElementPrefab(BaseListElementData? data) => _selector.GetDescriptor(data)?.Prefab;

    protected override void OnWake()
    {
        _selector = ElementSelectorComponent.FindSelector() ?? new SinglePrefabElementSelector(ElementPrefab, 0);
        var template = GetElementPrefab(null);
        _isDraggable = template is BaseDraggableListElement;
        _isAnimated = template is BaseAnimatedListElement;
        if (!_port.Open(this))
            return;
        _port.IsVertical = _port.Content.Get<VerticalLayout>() != null;
        _isHorizontal = _port.Content.Get<HorizontalLayout>() != null;
        ElementPrefab.SwitchOffInScene();

        base.OnWake();
        if (TypedProperty == null)
            return;
        SubscribeList();
        BindPlacedElements();
    }

    public override void CheckContent(Action<string> report)
    {
        base.CheckContent(report);
        ListTemplates.Check(this, typeof(ListProperty<>), ElementPrefab, ElementSelectorComponent, report);
    }

    protected override void OnDestroy()
    {
        _port.Close();
        UnsubscribeList();
        base.OnDestroy();
    }

    protected override void OnForceUpdate()
    {
        UnsubscribeList();
        base.OnForceUpdate();
        SubscribeList();
    }

    void SubscribeList()
    {
        if (TypedProperty is not { } list)
            return;
        list.OnElementAdded += HandleElementAdded;
        list.OnElementInserted += HandleElementInserted;
        list.OnElementRemoved += HandleElementRemoved;
        list.OnElementChanged += HandleElementChanged;
        list.OnElementMoved += HandleElementMoved;
        list.OnFullReorder += HandleFullReorder;
        list.OnScrollToElement += HandleScrollToElement;
    }

    void UnsubscribeList()
    {
        if (TypedProperty is not { } list)
            return;
        list.OnElementAdded -= HandleElementAdded;
        list.OnElementInserted -= HandleElementInserted;
        list.OnElementRemoved -= HandleElementRemoved;
        list.OnElementChanged -= HandleElementChanged;
        list.OnElementMoved -= HandleElementMoved;
        list.OnFullReorder -= HandleFullReorder;
        list.OnScrollToElement -= HandleScrollToElement;
    }

    protected override void OnUpdate()
    {
        if (_draggedElement != null)
            UpdateDrag();
        _port.Advance();
        UpdateOffScreenStates(false);
    }

    protected override void OnValueUpdated(bool instant) => RebuildElements();

    void RebuildElements()
    {
        if (TypedProperty is not { } list)
            return;
        if (ElementPrefab == null)
        {
            FillChildren(list);
            return;
        }

        int cursor = MergeElements(list);
        for (int i = _elements.Count - 1; i >= cursor; i--)
        {
            if (!_leavingElements.Contains(_elements[i]))
                RemoveElement(i);
        }
        for (int i = _replacedIndices.Count - 1; i >= 0; i--)
            RemoveElement(_replacedIndices[i]);
        if (!NewOnTop)
            OrderSiblings();
        OnElementsCountChanged?.Invoke();
        _port.Content.RebuildNearestLayout();
        UpdateOffScreenStates(true);
        MarkMoved();
    }

    /// <summary>Keeps the views that still show the element of their place. Gives the place after the last one.</summary>
    int MergeElements(IListProperty<BaseListElementData> list)
    {
        _replacedIndices.Clear();
        int cursor = 0;
        for (int i = 0; i < list.Count; i++)
        {
            while (cursor < _elements.Count && _leavingElements.Contains(_elements[cursor]))
                cursor++;
            var data = list[i];
            if (cursor < _elements.Count && ReferenceEquals(_elements[cursor].Data, data))
            {
                cursor++;
                continue;
            }

            var view = SpawnElement(data, NewOnTop ? 0 : null);
            _elements.Insert(cursor++, view);
            if (cursor < _elements.Count)
                _replacedIndices.Add(cursor++);
        }
        return cursor;
    }

    /// <summary>A view that was kept may stand before one that was put in front of it.</summary>
    void OrderSiblings()
    {
        int last = -1;
        foreach (var view in _elements)
        {
            int index = view.Transform.SiblingIndex;
            if (index < last)
                view.Transform.SiblingIndex = last;
            else
                last = index;
        }
    }

    void FillChildren(IListProperty<BaseListElementData> list)
    {
        for (int i = 0; i < list.Count && i < Transform.ChildCount; i++)
        {
            if (Transform.GetChild(i).Get<BaseListElement>() is { } view)
                InitElement(view, list[i]);
        }
    }

    /// <summary>Views that an author has put into the scene get elements of their own.</summary>
    void BindPlacedElements()
    {
        var parent = Spawner.IsAlive() ? Spawner.Transform : Transform;
        bool hasBound = false;
        for (int i = 0; i < parent.ChildCount; i++)
        {
            if (parent.GetChild(i).Get<BaseListElement>() is not { Data: null } view || view == ElementPrefab)
                continue;
            InitElement(view, TypedProperty!.AllocateNew());
            hasBound = true;
        }
        if (hasBound)
            UpdateOffScreenStates(true);
    }

    BaseListElement SpawnElement(BaseListElementData data, int? sibling)
    {
        var view = GetElementPrefab(data).Spawn<BaseListElement>(Spawner.IsAlive() ? Spawner.Transform : _port.Content, activated: false)
            ?? throw new InvalidOperationException($"{GetHierarchyPath()} has no template for its elements.");
        if (sibling is { } index)
            view.Transform.SiblingIndex = NewOnTop ? 0 : index;
        InitElement(view, data);
        return view;
    }

    void InitElement(BaseListElement view, BaseListElementData data)
    {
        view.Init(data);
        view.SceneObject.SetActive(true);
        if (_isDraggable)
            HookDrag((BaseDraggableListElement)view);
    }

    void DestroyElement(BaseListElement view)
    {
        if (!view.IsAlive())
            return;
        if (view == _draggedElement)
            DropPlaceholder();
        if (view is BaseDraggableListElement draggable)
            UnhookDrag(draggable);
        // It ends with the frame, but this frame shall not show it any more.
        view.SceneObject.SetActive(false);
        view.SceneObject.Destroy();
    }

    void RemoveElement(int position)
    {
        var view = _elements[position];
        if (view is BaseAnimatedListElement animated && _isAnimated)
        {
            HideElement(animated).Forget();
            return;
        }
        _elements.RemoveAt(position);
        DestroyElement(view);
    }

    async Task HideElement(BaseAnimatedListElement view)
    {
        _leavingElements.Add(view);
        OnElementsCountChanged?.Invoke();
        await view.HideAsync(false);
        if (IsDestroyed)
            return;
        _leavingElements.Remove(view);
        _elements.Remove(view);
        DestroyElement(view);
    }

    /// <summary>The place among the views of an element's place in the list: those that are leaving stand between them.</summary>
    int ToViewPosition(int index)
    {
        if (index < 0 || _leavingElements.Count == 0)
            return Math.Min(index, _elements.Count);
        int staying = 0;
        for (int i = 0; i < _elements.Count; i++)
        {
            if (!_leavingElements.Contains(_elements[i]) && staying++ == index)
                return i;
        }
        return _elements.Count;
    }

    void HandleElementAdded(BaseListElementData data)
    {
        var view = SpawnElement(data, NewOnTop ? 0 : null);
        _elements.Add(view);
        Announce(view);
    }

    void HandleElementInserted(int index, BaseListElementData data)
    {
        int position = ToViewPosition(index);
        var view = SpawnElement(data, position);
        _elements.Insert(position, view);
        Announce(view);
    }

    void Announce(BaseListElement view)
    {
        MarkMoved();
        if (_isAnimated)
            ((BaseAnimatedListElement)view).ShowAsync(false).Forget();
        OnElementsCountChanged?.Invoke();
    }

    void HandleElementRemoved(int index)
    {
        MarkMoved();
        RemoveElement(ToViewPosition(index));
    }

    void HandleElementChanged(int index, BaseListElementData data)
    {
        MarkMoved();
        _elements[ToViewPosition(index)].Init(data);
    }

    void HandleElementMoved(int from, int to)
    {
        int start = ToViewPosition(from), end = ToViewPosition(to);
        if (start < 0 || end < 0 || start >= _elements.Count || end >= _elements.Count)
            return;
        var view = _elements[start];
        _elements.RemoveAt(start);
        _elements.Insert(end, view);
        view.Transform.SiblingIndex = end;
        MarkMoved();
    }

    void HandleFullReorder()
    {
        var views = new Dictionary<BaseListElementData, BaseListElement>();
        foreach (var view in _elements)
        {
            if (!_leavingElements.Contains(view))
                views[view.Data!] = view;
        }
        _elements.Clear();
        for (int i = 0; i < TypedProperty!.Count; i++)
        {
            if (!views.TryGetValue(TypedProperty[i], out var view))
                continue;
            _elements.Add(view);
            view.Transform.MoveToFront();
        }
        MarkMoved();
    }

    /// <summary>Tells the elements how much of them the player sees.</summary>
    void UpdateOffScreenStates(bool force)
    {
        var (position, size) = (_port.Content.AnchoredPosition, _port.Content.Rect.Size);
        bool isDue = force || Time.FrameCount >= _laidOutIn || size != _lastContentSize
            || Vector2.DistanceSquared(position, _lastContentPosition) >= 1e-10f;
        if (!isDue)
            return;

        var (minViewport, maxViewport) = GetExtent(_port.Viewport);
        foreach (var view in _elements)
        {
            if (view.Transform is not RectTransform area)
                continue;
            var (min, max) = GetExtent(area);
            view.Data!.UpdateOffScreen(minViewport, maxViewport, min, max, 0);
        }
        (_lastContentPosition, _lastContentSize) = (position, size);
        if (Time.FrameCount >= _laidOutIn)
            _laidOutIn = long.MaxValue;
    }

    /// <summary>Views get their places at the end of the frame, so their elements hear of it in the next.</summary>
    void MarkMoved() => _laidOutIn = Math.Min(_laidOutIn, Time.FrameCount + 1);

    (float Min, float Max) GetExtent(RectTransform area)
    {
        int axis = _port.Axis;
        float size = area.Rect.Size[axis] * area.WorldScale[axis];
        float min = area.Position[axis] - area.Pivot[axis] * size;
        return (min, min + size);
    }
}

/// <summary>Where in the window an element comes to rest that the list was scrolled to.</summary>
public enum ScrollPivot
{
    LeftOrTop = 0,
    RightOrBottom = 1,
    Center = 2,
}
