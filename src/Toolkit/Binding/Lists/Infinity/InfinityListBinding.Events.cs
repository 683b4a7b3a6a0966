using Engine;
using Varnholt.Tools;

namespace Binding;

// What happens between two frames: changes of the list are noted down here, and the player's hand is passed on.
partial class InfinityListBinding
{
    void SubscribeListEvents() => _following = TypedProperty?.Follow(new()
    {
        Added = HandleElementAdded,
        Inserted = HandleElementInserted,
        Removed = HandleElementRemoved,
        Changed = HandleElementChanged,
        Moved = HandleElementMoved,
        Reordered = HandleFullReorder,
        Cleared = HandleClear,
        ScrolledTo = HandleScrollToElement,
    });

    void UnsubscribeListEvents() => _following?.Dispose();

    void HandleElementAdded(BaseListElementData data)
    {
        Expect(data);
        FollowEnd();
    }

    void HandleElementInserted(int index, BaseListElementData data)
    {
        if (index < _anchorIndex)
            _anchorIndex++;
        else if (index == _anchorIndex)
            _anchorIndex = None;
        Expect(data);
        if (index == Count - 1)
            FollowEnd();
    }

    void Expect(BaseListElementData data)
    {
        _measureQueue.TryAdd(data, false);
        _layoutDirty = true;
    }

    void FollowEnd()
    {
        if (_scrollTo.IsAtEnd)
            _scrollTo.Request(ScrollToSource.Autoscroll, Count - 1, 1, EaseType.EaseOutBack);
    }

    void HandleElementRemoved(int index)
    {
        if (index < _anchorIndex)
            _anchorIndex--;
        else if (index == _anchorIndex)
            _anchorIndex = None;
        _layoutDirty = true;
        if (_scrollTo.IsAtEnd)
            _scrollTo.Request(ScrollToSource.Autoscroll, Count - 1, 0, EaseType.Unknown);
    }

    void HandleElementChanged(int index, BaseListElementData data)
    {
        if (index == _anchorIndex)
            _anchorIndex = None;
        MeasureAgain(data);
        _layoutDirty = true;
        // It may need another template now.
        if (_viewsByData.Remove(data, out var view))
            ReturnView(view);
    }

    void HandleElementMoved(int from, int to)
    {
        if (from == _anchorIndex)
            _anchorIndex = None;
        _layoutDirty = true;
        // What changes places before the player's eyes does not move the list.
        if (IsShown(from) && IsShown(to))
            return;
        HandleElementRemoved(from);
        if (TypedProperty![to] is { } data)   // unless it has gone since
            HandleElementInserted(to, data);
    }

    bool IsShown(int index) => index >= _firstVisible && index <= _lastVisible;

    void HandleScrollToElement(int index, float time, EaseType ease) =>
        _scrollTo.Request(ScrollToSource.UserCommand, index, time, ease);

    void HandleFullReorder()
    {
        _anchorIndex = None;
        _layoutDirty = true;
    }

    void HandleClear()
    {
        DropOffsets();
        ReturnViews(_viewsByData);
        _firstVisible = 0;
        _lastVisible = None;
        _anchorIndex = None;
        _rangeOnScreen = (0, None);
        _scrollTo.Stop();
        ContentPosition = 0;
        _layoutDirty = true;
    }

    public void OnPossibleDrag(PointerEvent e)
    {
        if (e.Button == PointerButton.Left)
            _dragHandler.OnInitializePotentialDrag(e);
    }

    public void OnBeginDrag(PointerEvent e)
    {
        if (e.Button == PointerButton.Left)
            _dragHandler.OnBeginDrag(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (e.Button == PointerButton.Left)
            _dragHandler.OnDrag(e);
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (e.Button == PointerButton.Left)
            _dragHandler.OnEndDrag(e);
    }

    public void OnScroll(PointerEvent e) => _scrollController.Scroll(e);

    void HandleBeginDrag(PointerEvent e)
    {
        if (!_interactable.IsInteractable)
            return;
        _scrollTo.Stop();
        _scrollController.BeginDrag(e.Position, e.Camera);
    }

    void HandleDrag(PointerEvent e)
    {
        if (_interactable.IsInteractable)
            _scrollController.OnDrag(e.Position, e.Camera);
    }

    void HandleInteractableChanged(bool isInteractable)
    {
        if (!isInteractable)
            _scrollController.EndDrag();
    }
}
