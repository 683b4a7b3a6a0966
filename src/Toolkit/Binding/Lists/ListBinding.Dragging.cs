/*
 * Carries a pressed element along the list and moves it in the list when it is let go. Starting a
 * drag puts the view under the viewport and a placeholder into its old place; OnUpdate then runs
 * UpdateDrag while _draggedElement is set. Ending it turns the placeholder's place into a list
 * position. _draggedElement and _dragPlaceholder are set and cleared together, as StandInOf relies
 * on both.
 */
using System.Linq;
using Engine;

namespace Binding;

// Lets the player carry an element to another place. An empty rectangle keeps the gap open where it would fall.
partial class ListBinding
{
    BaseDraggableListElement? _draggedElement;
    RectTransform? _dragPlaceholder;
    Vector2 _pressContentPosition;

    void HookDrag(BaseDraggableListElement view)
    {
        // A view can be filled more than once, and without this its handlers would then run twice
        // for one event.
        UnhookDrag(view);
        view.OnPressed += HandleElementPressed;
        view.OnCanStartDragging += StartElementDrag;
        view.OnCanEndDragging += EndElementDrag;
    }

    void UnhookDrag(BaseDraggableListElement view)
    {
        view.OnPressed -= HandleElementPressed;
        view.OnCanStartDragging -= StartElementDrag;
        view.OnCanEndDragging -= EndElementDrag;
    }

    void HandleElementPressed(BaseDraggableListElement view) => _pressContentPosition = _port.Content.AnchoredPosition;

    void StartElementDrag(BaseDraggableListElement view)
    {
        // The list was scrolled meanwhile: that is what the player wanted.
        if (_port.View == null || _draggedElement != null
            || Vector2.Distance(_pressContentPosition, _port.Content.AnchoredPosition) >= DragTolerance)
            return;
        // Read before the view changes its parent, as the index among the old siblings is lost
        // after that.
        int sibling = view.Transform.SiblingIndex;
        _draggedElement = view;
        // Under the viewport the view is out of the layout of its siblings and does not move along
        // when the content scrolls.
        view.Transform.SetParent(_port.Viewport);
        CreateDragPlaceholder((RectTransform)view.Transform, sibling);
        view.StartDrag();
        (_port.View.Horizontal, _port.View.Vertical) = (false, false);
    }

    void CreateDragPlaceholder(RectTransform view, int sibling)
    {
        var placeholder = (RectTransform)new SceneObject("DraggableElementBlank", Place, typeof(RectTransform)).Transform;
        placeholder.SiblingIndex = sibling;
        (placeholder.AnchorMin, placeholder.AnchorMax) = (view.AnchorMin, view.AnchorMax);
        (placeholder.Pivot, placeholder.SizeDelta) = (view.Pivot, view.SizeDelta);
        CopyWishes(view, placeholder);
        _dragPlaceholder = placeholder;
    }

    /// <summary>Gives the gap the wishes of the view, for layouts that size their children.</summary>
    static void CopyWishes(RectTransform view, RectTransform placeholder)
    {
        var wishes = placeholder.SceneObject.Add<LayoutElement>();
        (wishes.PreferredWidth, wishes.PreferredHeight) = (view.Rect.Width, view.Rect.Height);
        (wishes.FlexibleWidth, wishes.FlexibleHeight) = (LayoutSizes.Of(view, 0).Flexible, LayoutSizes.Of(view, 1).Flexible);
    }

    void UpdateDrag()
    {
        // The view moves first, because the placeholder and the scrolling both go by its new
        // position.
        FollowPointer();
        UpdatePlaceholderPosition();
        ScrollByDrag();
    }

    void FollowPointer()
    {
        var view = _draggedElement!.Transform;
        var camera = GetInParents<Canvas>()?.ViewCamera;
        var pointer = camera?.ScreenToWorld(new(PrimaryPointer.Position, 0)) ?? new(PrimaryPointer.Position, 0);
        if (_port.IsVertical)
            view.Position = view.Position with { Y = pointer.Y };
        else if (_isHorizontal)
            view.Position = view.Position with { X = pointer.X };
    }

    /// <summary>Puts the placeholder after the last view that the dragged one has passed.</summary>
    void UpdatePlaceholderPosition()
    {
        float dragged = AlongList(_draggedElement!.Transform);
        var (start, end) = EdgesOf(_port.Content);
        // Beyond the ends of the content the gap stays where it was last.
        if (!_port.IsVertical && !_isHorizontal || dragged <= start || dragged >= end)
            return;
        int own = _dragPlaceholder!.SiblingIndex, passed = -1;
        for (int i = 0; i < Place.ChildCount; i++)
        {
            var child = Place.GetChild(i);
            if (i != own && child.SceneObject.ActiveSelf && AlongList(child) < dragged)
                passed = i;
        }
        // Taking the placeholder out shifts the later siblings down by one. From 4 with 1 passed
        // it goes to 2; from 1 with 3 passed it goes to 3, since the passed view drops to 2. With
        // none passed, -1 gives 0.
        _dragPlaceholder.SiblingIndex = own > passed ? passed + 1 : passed;
    }

    /// <summary>A place in the world as the way along the list: down or to the right.</summary>
    float AlongList(Transform place) => _port.IsVertical ? -place.Position.Y : place.Position.X;

    (float Start, float End) EdgesOf(RectTransform area)
    {
        var (min, max) = GetExtent(area);
        // World Y grows upwards, so negating swaps the ends: -300 to 100 becomes -100 to 300.
        return _port.IsVertical ? (-max, -min) : (min, max);
    }

    void ScrollByDrag()
    {
        if (!_port.IsVertical)
            return;
        float dragged = AlongList(_draggedElement!.Transform);
        var (top, bottom) = EdgesOf(_port.Viewport);
        // Scaled by the frame time: a speed of 100 moves the content by 2 in a frame of 0.02
        // seconds.
        float way = ScrollSpeedByDrag * Time.Delta;
        if (dragged < top && _port.Distance > 0)
            _port.Content.Position -= new Vector3(0, way, 0);
        else if (dragged > bottom && _port.Distance < _port.Hidden)
            _port.Content.Position += new Vector3(0, way, 0);
    }

    void EndElementDrag(BaseDraggableListElement view)
    {
        if (_draggedElement != view)
            return;
        int place = _dragPlaceholder!.SiblingIndex;
        // Counts only views in _elements, so one that is leaving with an animation takes no
        // position: with siblings A, leaving, B, gap the result is 2, not 3.
        int position = _elements.Count(other => other != view && other.Transform.SiblingIndex < place);
        DropPlaceholder();
        view.Transform.SetParent(Place);
        // Comes after the drag state is cleared and the view is back under its parent, because
        // HandleElementMoved sets the sibling index of the view itself.
        TypedProperty?.Move(view.Data!, position);
        view.EndDrag();
    }

    /// <summary>
    /// Also called by DestroyElement when the dragged view is removed in the middle of a drag.
    /// </summary>
    void DropPlaceholder()
    {
        // Destroying takes effect only later in the frame, so the gap is switched off at once.
        _dragPlaceholder!.SceneObject.SetActive(false);
        _dragPlaceholder.SceneObject.Destroy();
        _draggedElement = null;
        _dragPlaceholder = null;
        (_port.View!.Horizontal, _port.View.Vertical) = (_isHorizontal, _port.IsVertical);
        _port.View.StopMoving();   // the hand has moved the element, not the list
    }
}
