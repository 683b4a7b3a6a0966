using System.Collections;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>
/// A view that can be held for a moment and then dragged to another place of its list. A shorter press is a click,
/// unless the list has moved meanwhile.
/// </summary>
public class BaseDraggableListElement : BaseListElement, IPointerDownHandler
{
    static readonly int StartDragTrigger = Animator.Hash("StartDrag");
    static readonly int EndDragTrigger = Animator.Hash("EndDrag");

    /// <summary>Seconds of game time for which the view must be held until it can be dragged.</summary>
    [Authored] float _dragInitiationTime = 1;

    /// <summary>How far the view may have moved in the world for a press to be a click.</summary>
    [Authored] float _clickTolerance = 5;

    Animator? _animator;
    Vector3 _pointerDownPosition;
    bool _isPointerDown;
    bool _dragInProgress;

    public event Action<BaseDraggableListElement>? OnPressed;

    public event Action<BaseDraggableListElement>? OnCanStartDragging;

    public event Action<BaseDraggableListElement>? OnCanEndDragging;

    protected override void OnWake() => _animator = Get<Animator>();

    public virtual void OnPointerDown(PointerEvent e)
    {
        if (e.Button != PointerButton.Left)
            return;
        _pointerDownPosition = Transform.Position;
        _isPointerDown = true;
        OnPressed?.Invoke(this);
        StopRoutines();
        Run(InitiateDrag());
    }

    IEnumerator InitiateDrag()
    {
        double start = Time.Now;
        while (_isPointerDown && Time.Now < start + _dragInitiationTime)
            yield return null;
        if (!_isPointerDown)
            yield break;
        _dragInProgress = true;
        OnCanStartDragging?.Invoke(this);
    }

    protected override void OnUpdate()
    {
        if (_isPointerDown && PrimaryPointer.WasReleased)
            Release();
    }

    // A window that closes under the player's finger drops what it held.
    protected override void OnDisable()
    {
        if (_dragInProgress)
            Release();
        _isPointerDown = false;
    }

    void Release()
    {
        bool wasDragged = _dragInProgress;
        _isPointerDown = false;
        _dragInProgress = false;
        if (wasDragged)
            OnCanEndDragging?.Invoke(this);
        else if (Vector3.Distance(_pointerDownPosition, Transform.Position) < _clickTolerance)
            Data?.ClickFromUI();
    }

    public virtual void StartDrag() => Trigger(StartDragTrigger);

    public virtual void EndDrag() => Trigger(EndDragTrigger);

    void Trigger(int trigger)
    {
        if (_animator.IsAlive() && _animator.HasParameter(trigger))
            _animator.SetTrigger(trigger);
    }
}

/// <inheritdoc cref="CommonListElement"/>
public class CommonDraggableListElement : BaseDraggableListElement;
