using Engine;

namespace Game.Ui;

/// <summary>Flips a toggle as soon as it is pressed. It keeps the release and the click to itself, which would flip it again.</summary>
public sealed class ToggleToggler : Behaviour, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler
{
    [Authored] Toggle _toggle = null!;

    public void OnPointerDown(PointerEvent e) => _toggle.IsOn = !_toggle.IsOn;

    public void OnPointerUp(PointerEvent e) { }

    public void OnPointerClick(PointerEvent e) { }
}
