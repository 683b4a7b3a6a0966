using System.Linq;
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
/// Without a template the children of its object are the views: they are filled in order.
/// </remarks>
public sealed partial class ListBinding : BaseBinding<IListProperty<BaseListElementData>>, IListElementSelectorHost
{
    public BaseListElement? ElementPrefab;

    /// <summary>An <see cref="IListElementSelector"/> beside the list, which chooses a template for each element.</summary>
    public Component? ElementSelectorComponent;

    /// <summary>The parent of the views; without one it is the content.</summary>
    public SceneObject? Spawner;

    public ScrollPivot AutoScrollPivot;
    public EaseType AutoscrollEaseType = EaseType.Lerp;

    /// <summary>How far the list may have moved while an element was held for it to be dragged.</summary>
    public float DragTolerance = 5;

    /// <summary>Pixels a second while an element is held beyond the end of the window.</summary>
    public float ScrollSpeedByDrag = 100;

    /// <summary>Whether new views lie below the others, in the first place of the tree.</summary>
    public bool NewOnTop;

    // The view of each element, in the order of the list. Where they stand in the tree follows from this, and views that are
    // leaving with an animation are only seen there any more.
    readonly List<BaseListElement> _elements = [];
    readonly ScrollPort _port = new();
    int? _version;   // of the list that the views show
    IDisposable? _following;
    bool _isFollowing;

    IListElementSelector _selector = null!;
    bool _hasTemplate, _isDraggable, _isAnimated, _isHorizontal;

    Vector2 _lastContentPosition;
    (Vector2 Content, Vector2 Viewport) _lastSizes;
    long _laidOutIn = long.MaxValue, _settledIn;   // the first and the last frame in which changed views may have new places

    public event Action? OnElementsCountChanged;

    string IListElementSelectorHost.PropertyName => PropertyName;

    public bool UsesSelector(IListElementSelector selector) => selector == ElementSelectorComponent.FindSelector();

    /// <summary>The template that shows an element.</summary>
    /// <param name="data">None for the default template.</param>
    public BaseListElement? GetElementPrefab(BaseListElementData? data) => _selector.GetDescriptor(data)?.Prefab;

    protected override void OnWake()
    {
        _selector = ElementSelectorComponent.FindSelector() ?? new SinglePrefabElementSelector(ElementPrefab, 0);
        var template = GetElementPrefab(null);
        _hasTemplate = template != null;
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

    void SubscribeList() => _following = TypedProperty?.Follow(new()
    {
        Added = HandleElementAdded,
        Inserted = HandleElementInserted,
        Removed = HandleElementRemoved,
        Changed = HandleElementChanged,
        Moved = HandleElementMoved,
        Reordered = HandleFullReorder,
        ScrolledTo = HandleScrollToElement,
    });

    void UnsubscribeList() => _following?.Dispose();

    protected override void OnEnable() => MarkMoved();

    protected override void OnUpdate()
    {
        if (_draggedElement != null)
            UpdateDrag();
        _port.Advance();
        UpdateOffScreenStates(false);
    }

    protected override void OnValueUpdated(bool instant)
    {
        _version = null;
        Follow(static () => { });
    }

    void HandleElementAdded(BaseListElementData data) => HandleElementInserted(_elements.Count, data);

    void HandleElementInserted(int index, BaseListElementData data) => Follow(() =>
    {
        var view = SpawnElement(data);
        _elements.Insert(index, view);
        PutInPlace(index);
        if (_isAnimated)
            ((BaseAnimatedListElement)view).ShowAsync(false).Forget();
        OnElementsCountChanged?.Invoke();
    });

    void HandleElementRemoved(int index) => Follow(() => RemoveElement(index));

    void HandleElementChanged(int index, BaseListElementData data) => Follow(() => _elements[index].Fill(data), data);

    void HandleElementMoved(int from, int to) => Follow(() =>
    {
        var view = _elements[from];
        _elements.RemoveAt(from);
        _elements.Insert(to, view);
        if (NewOnTop)
            view.Transform.SiblingIndex = to;
        else
            PutInPlace(to);
    });

    void HandleFullReorder() => Follow(() =>
    {
        var views = _elements.DistinctBy(static view => view.Data).ToDictionary(static view => view.Data!);
        if (views.Count < _elements.Count)
        {
            _version = null;   // in the middle of a greater change an element can be there twice
            return;
        }
        for (int i = 0; i < _elements.Count; i++)
            _elements[i] = views[TypedProperty![i]];
        OrderSiblings();
    });

    /// <summary>
    /// Does with the views what was done with the list. Whoever hears of it may change the list again, also the views while
    /// they get their elements. What is said of that may come late or never, so then all are compared with the list.
    /// </summary>
    void Follow(Action step, BaseListElementData? changed = null)
    {
        if (_isFollowing || TypedProperty is not { } list)
            return;
        _isFollowing = true;
        try
        {
            if (list.Version == _version + 1 && _hasTemplate)
            {
                _version++;
                step();
            }
            while (_version != list.Version)
            {
                _version = list.Version;
                if (_hasTemplate)
                    RebuildElements(list);
                else
                    FillChildren(list, changed);
            }
        }
        catch
        {
            _version = null;   // the next change tries again
            throw;
        }
        finally
        {
            _isFollowing = false;
        }
        MarkMoved();
    }

    /// <summary>Keeps the views that still show the element of their place.</summary>
    void RebuildElements(IListProperty<BaseListElementData> list)
    {
        for (int i = 0; i < list.Count; i++)
        {
            if (i < _elements.Count && _elements[i].Data == list[i])
                continue;
            var view = SpawnElement(list[i]);
            if (i < _elements.Count)
                RemoveElement(i);
            _elements.Insert(i, view);
        }
        for (int i = _elements.Count - 1; i >= list.Count; i--)
            RemoveElement(i);
        if (!NewOnTop)
            OrderSiblings();
        OnElementsCountChanged?.Invoke();
        _port.Content.RebuildNearestLayout();
        UpdateOffScreenStates(true);
    }

    void FillChildren(IListProperty<BaseListElementData> list, BaseListElementData? changed)
    {
        for (int i = 0; i < list.Count && i < Transform.ChildCount; i++)
        {
            if (Transform.GetChild(i).Get<BaseListElement>() is { } view && (view.Data != list[i] || view.Data == changed))
                InitElement(view, list[i]);
        }
    }

    /// <summary>Gives elements of their own to the views that an author has put into the scene.</summary>
    void BindPlacedElements()
    {
        var parent = Spawner.IsAlive() ? Spawner.Transform : Transform;
        for (int i = 0; i < parent.ChildCount; i++)
        {
            if (parent.GetChild(i).Get<BaseListElement>() is not { Data: null } view || view == ElementPrefab)
                continue;
            InitElement(view, TypedProperty!.AllocateNew());
            if (_hasTemplate)
                _elements.Add(view);
        }
        if (_version == TypedProperty!.Version)
            return;
        _version = TypedProperty.Version;
        if (!NewOnTop)
            OrderSiblings();
        UpdateOffScreenStates(true);
    }

    BaseListElement SpawnElement(BaseListElementData data)
    {
        var view = GetElementPrefab(data).Spawn<BaseListElement>(Place, activated: false)
            ?? throw new InvalidOperationException($"{GetHierarchyPath()} has no template for its elements.");
        if (NewOnTop)
            view.Transform.MoveToBack();
        InitElement(view, data);
        return view;
    }

    void InitElement(BaseListElement view, BaseListElementData data)
    {
        view.Fill(data);
        view.SceneObject.SetActive(true);
        if (_isDraggable)
            HookDrag((BaseDraggableListElement)view);
    }

    void RemoveElement(int position)
    {
        var view = _elements[position];
        _elements.RemoveAt(position);
        if (view is BaseAnimatedListElement animated && _isAnimated)
            HideElement(animated).Forget();
        else
            DestroyElement(view);
    }

    async Task HideElement(BaseAnimatedListElement view)
    {
        OnElementsCountChanged?.Invoke();
        await view.HideAsync(false);
        if (!IsDestroyed)
            DestroyElement(view);
    }

    void DestroyElement(BaseListElement view)
    {
        if (!view.IsAlive())
            return;
        if (view == _draggedElement)
            DropPlaceholder();
        if (view is BaseDraggableListElement draggable)
            UnhookDrag(draggable);
        // The view ends with the frame, but this frame shall not show it any more.
        view.SceneObject.SetActive(false);
        view.SceneObject.Destroy();
    }

    /// <summary>The parent of the views.</summary>
    Transform Place => Spawner.IsAlive() ? Spawner.Transform : _port.Content;

    /// <summary>The object that keeps a view's place in the tree.</summary>
    Transform StandInOf(BaseListElement view) => view == _draggedElement ? _dragPlaceholder! : view.Transform;

    /// <summary>Puts a view right before that of the next element: others that are leaving keep their places.</summary>
    void PutInPlace(int position)
    {
        if (NewOnTop)
            return;
        var view = StandInOf(_elements[position]);
        if (position + 1 == _elements.Count)
        {
            view.MoveToFront();
            return;
        }
        int next = StandInOf(_elements[position + 1]).SiblingIndex;
        view.SiblingIndex = view.SiblingIndex < next ? next - 1 : next;
    }

    /// <summary>Brings the views into the order of the list. Those that stand in order stay, and the others follow them.</summary>
    void OrderSiblings()
    {
        int ordered = 0;
        for (int i = 0; i < Place.ChildCount && ordered < _elements.Count; i++)
        {
            if (Place.GetChild(i) == StandInOf(_elements[ordered]))
                ordered++;
        }
        for (; ordered < _elements.Count; ordered++)
            StandInOf(_elements[ordered]).MoveToFront();
    }

    /// <summary>Tells the elements how much of them the player sees.</summary>
    void UpdateOffScreenStates(bool force)
    {
        var (position, sizes) = (_port.Content.AnchoredPosition, (_port.Content.Rect.Size, _port.Viewport.Rect.Size));
        bool isDue = force || Time.FrameCount >= _laidOutIn || sizes != _lastSizes
            || Vector2.DistanceSquared(position, _lastContentPosition) >= 1e-10f;
        if (!isDue)
            return;

        var (minViewport, maxViewport) = GetExtent(_port.Viewport);
        // Whoever hears of it may change the list.
        for (int i = 0; i < _elements.Count; i++)
        {
            if (_elements[i].Transform is not RectTransform area)
                continue;
            var (min, max) = GetExtent(area);
            _elements[i].Data!.UpdateOffScreen(minViewport, maxViewport, min, max, 0);
        }
        (_lastContentPosition, _lastSizes) = (position, sizes);
        if (Time.FrameCount >= _laidOutIn)
            _laidOutIn = Time.FrameCount < _settledIn ? _settledIn : long.MaxValue;
    }

    /// <summary>
    /// Has the elements told of their new places. Views get these late in the frame, so they hear of it in the next, or in the one after
    /// that when the frame was laid out already.
    /// </summary>
    void MarkMoved() => (_laidOutIn, _settledIn) = (Math.Min(_laidOutIn, Time.FrameCount + 1), Time.FrameCount + 2);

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
