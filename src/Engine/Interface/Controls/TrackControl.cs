namespace Engine;

/// <summary>A control with a handle that the player drags along a track.</summary>
public abstract class TrackControl : Selectable, IDragHandler, IPossibleDragHandler
{
    [Authored] SliderDirection _direction;
    [Authored] RectTransform? _handle;

    [field: Authored] public Signal<float> Changed { get; set; } = new();

    public SliderDirection Direction
    {
        get => _direction;
        set
        {
            _direction = value;
            Show();
        }
    }

    /// <summary>The handle, which is moved by its anchors inside its parent.</summary>
    public RectTransform? Handle
    {
        get => _handle;
        set
        {
            _handle = value;
            Show();
        }
    }

    /// <summary>Brings the handle and the fill to where the value wants them.</summary>
    private protected abstract void Show();

    /// <summary>Takes the value that lies under the pointer.</summary>
    private protected abstract void Follow(PointerEvent e);

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Show();
    }

    public void OnPossibleDrag(PointerEvent e) => e.UsesDragThreshold = false;

    public void OnDrag(PointerEvent e)
    {
        if (MayDrag(e))
            Follow(e);
    }

    private protected bool MayDrag(PointerEvent e) => IsActiveAndEnabled && IsInteractable && e.Button == PointerButton.Left;
}
