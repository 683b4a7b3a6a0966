namespace Engine;

public enum EventTriggerType
{
    PointerEnter,
    PointerExit,
    PointerDown,
    PointerUp,
    PointerClick,
    PossibleDrag,
    BeginDrag,
    Drag,
    EndDrag,
    Scroll,
    Select,
    Deselect,
    Submit,
    Cancel,
}

/// <summary>What happens at one kind of event. Events of keys carry none.</summary>
[Authored]
public sealed class EventTriggerEntry
{
    public EventTriggerType Type;
    public Signal<PointerEvent?> Callback = new();
}

/// <summary>Lets content and code react to any event of an object without a component of their own.</summary>
public sealed class EventTrigger : Behaviour,
    IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler,
    IPossibleDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler,
    ISelectHandler, IDeselectHandler, ISubmitHandler, ICancelHandler
{
    [Authored] List<EventTriggerEntry> _triggers = [];

    public List<EventTriggerEntry> Triggers { get => _triggers; set => _triggers = value; }

    /// <summary>The callbacks of one kind; the entry is made when it is missing.</summary>
    public Signal<PointerEvent?> On(EventTriggerType type)
    {
        foreach (var entry in _triggers)
            if (entry.Type == type)
                return entry.Callback;
        var added = new EventTriggerEntry { Type = type };
        _triggers.Add(added);
        return added.Callback;
    }

    void Raise(EventTriggerType type, PointerEvent? e)
    {
        for (var i = 0; i < _triggers.Count; i++)
            if (_triggers[i].Type == type)
                _triggers[i].Callback.Invoke(e);
    }

    public void OnPointerEnter(PointerEvent e) => Raise(EventTriggerType.PointerEnter, e);

    public void OnPointerExit(PointerEvent e) => Raise(EventTriggerType.PointerExit, e);

    public void OnPointerDown(PointerEvent e) => Raise(EventTriggerType.PointerDown, e);

    public void OnPointerUp(PointerEvent e) => Raise(EventTriggerType.PointerUp, e);

    public void OnPointerClick(PointerEvent e) => Raise(EventTriggerType.PointerClick, e);

    public void OnPossibleDrag(PointerEvent e) => Raise(EventTriggerType.PossibleDrag, e);

    public void OnBeginDrag(PointerEvent e) => Raise(EventTriggerType.BeginDrag, e);

    public void OnDrag(PointerEvent e) => Raise(EventTriggerType.Drag, e);

    public void OnEndDrag(PointerEvent e) => Raise(EventTriggerType.EndDrag, e);

    public void OnScroll(PointerEvent e) => Raise(EventTriggerType.Scroll, e);

    public void OnSelect() => Raise(EventTriggerType.Select, null);

    public void OnDeselect() => Raise(EventTriggerType.Deselect, null);

    public void OnSubmit() => Raise(EventTriggerType.Submit, null);

    public void OnCancel() => Raise(EventTriggerType.Cancel, null);
}
