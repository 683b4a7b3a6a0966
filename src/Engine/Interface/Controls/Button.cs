namespace Engine;

public class Button : Selectable, IPointerClickHandler, ISubmitHandler
{
    /// <summary>Called when the button was pressed and let go, or chosen with keys.</summary>
    [field: Authored] public Signal Clicked { get; set; } = new();

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (e.Button == PointerButton.Left)
            Click();
    }

    public virtual void OnSubmit()
    {
        if (!IsActiveAndEnabled || !IsInteractable)
            return;
        DoStateTransition(SelectableState.Pressed, false);
        Clicked.Invoke();
        UpdateState(false);
    }

    void Click()
    {
        if (IsActiveAndEnabled && IsInteractable)
            Clicked.Invoke();
    }
}
