using Engine;

namespace SVCore;

/// <summary>
/// A sound that is played when the player uses the control beside it, by pointer or by key. A control that is switched off makes no sound,
/// but one that is switched off by its group does.
/// </summary>
interface IControlSound : IPointerClickHandler, ISubmitHandler,
    IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler, IPointerExitHandler
{
    UIButtonSound.Trigger PlaysOn { get; }

    Selectable? Control { get; }

    void Play();

    bool TryPlay(UIButtonSound.Trigger trigger)
    {
        if (trigger != PlaysOn || Control is { Interactable: false })
            return false;
        Play();
        return true;
    }

    void IPointerClickHandler.OnPointerClick(PointerEvent e) =>
        TryPlay(e.Button == PointerButton.Right ? UIButtonSound.Trigger.RightClick : UIButtonSound.Trigger.Click);

    void ISubmitHandler.OnSubmit() => TryPlay(UIButtonSound.Trigger.Click);

    void IPointerDownHandler.OnPointerDown(PointerEvent e) => TryPlay(UIButtonSound.Trigger.Down);

    void IPointerUpHandler.OnPointerUp(PointerEvent e) => TryPlay(UIButtonSound.Trigger.Up);

    void IPointerEnterHandler.OnPointerEnter(PointerEvent e) => TryPlay(UIButtonSound.Trigger.Enter);

    void IPointerExitHandler.OnPointerExit(PointerEvent e) => TryPlay(UIButtonSound.Trigger.Exit);
}
