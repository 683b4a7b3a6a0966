using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>Sits on a scroll bar and tells when the player takes and leaves its handle.</summary>
public sealed class ScrollbarStateTracker : Behaviour, IBeginDragHandler, IEndDragHandler
{
    InteractableTracker? _interactable;
    bool _isDragged;

    public event Action<bool>? OnDragStateChanged;

    protected override void OnWake()
    {
        _interactable = this.GetOrAddComponent<InteractableTracker>();
        _interactable.OnInteractableStateChanged += HandleInteractableChanged;
    }

    protected override void OnDestroy() => _interactable!.OnInteractableStateChanged -= HandleInteractableChanged;

    // A bar that hides under the player's hand hears nothing of its end.
    protected override void OnDisable() => SetDragged(false);

    public void OnBeginDrag(PointerEvent e)
    {
        if (_interactable!.IsInteractable)
            SetDragged(true);
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (_interactable!.IsInteractable)
            SetDragged(false);
    }

    void HandleInteractableChanged(bool isInteractable)
    {
        if (!isInteractable)
            SetDragged(false);
    }

    void SetDragged(bool isDragged)
    {
        if (_isDragged == isDragged)
            return;
        _isDragged = isDragged;
        OnDragStateChanged?.Invoke(isDragged);
    }
}
