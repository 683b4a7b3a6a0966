namespace Engine;

/// <summary>A component that is told about pointers. Each event goes to the nearest object upward that handles it.</summary>
public interface IEventHandler;

public interface IPointerEnterHandler : IEventHandler
{
    void OnPointerEnter(PointerEvent e);
}

public interface IPointerExitHandler : IEventHandler
{
    void OnPointerExit(PointerEvent e);
}

public interface IPointerDownHandler : IEventHandler
{
    void OnPointerDown(PointerEvent e);
}

/// <summary>Told where the press began, wherever the pointer is now.</summary>
public interface IPointerUpHandler : IEventHandler
{
    void OnPointerUp(PointerEvent e);
}

public interface IPointerClickHandler : IEventHandler
{
    void OnPointerClick(PointerEvent e);
}

/// <summary>Told at the press, before anybody knows whether it becomes a drag.</summary>
public interface IPossibleDragHandler : IEventHandler
{
    void OnPossibleDrag(PointerEvent e);
}

public interface IBeginDragHandler : IEventHandler
{
    void OnBeginDrag(PointerEvent e);
}

public interface IDragHandler : IEventHandler
{
    void OnDrag(PointerEvent e);
}

public interface IEndDragHandler : IEventHandler
{
    void OnEndDrag(PointerEvent e);
}

public interface IScrollHandler : IEventHandler
{
    void OnScroll(PointerEvent e);
}

/// <summary>Told when its object became the one that keys and controllers speak to.</summary>
public interface ISelectHandler : IEventHandler
{
    void OnSelect();
}

public interface IDeselectHandler : IEventHandler
{
    void OnDeselect();
}

/// <summary>Told when its control got a press that it may not answer yet.</summary>
public interface IEarlyPressHandler : IEventHandler
{
    void OnEarlyPress();
}

public interface ISubmitHandler : IEventHandler
{
    void OnSubmit();
}

public interface ICancelHandler : IEventHandler
{
    void OnCancel();
}

public enum MoveDirection
{
    Left,
    Up,
    Right,
    Down,
}

public interface IMoveHandler : IEventHandler
{
    void OnMove(MoveDirection direction);
}

/// <summary>Asked about every hit on its object and on all below it.</summary>
public interface IRaycastFilter
{
    /// <summary>Whether the pointer can touch the object at this place of the screen.</summary>
    bool IsRaycastLocationValid(Vector2 screenPosition, Camera? camera);

    /// <summary>
    /// Whether a refused pointer stops here instead of reaching what lies behind: a window that closes still covers the room.
    /// </summary>
    bool SwallowsRefused => false;
}
