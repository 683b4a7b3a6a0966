using Engine;
using Game.Level;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Finds out what the player touches in the world, and tells it: the nearest thing first, until one of them takes the touch. One that
/// nobody takes is told once more, to the nearest who cares for such. What lies behind the interface or is locked by a lesson hears of
/// nothing, and neither does anything while the player drags the camera.
/// </summary>
public sealed class ZCaster : Behaviour
{
    const int MostHits = 16;
    const int MouseFinger = PointerEvent.MouseLeft;
    const float Reach = 100;   // units

    /// <summary>The layers whose objects can be touched.</summary>
    public int LayerMask = Physics.AllLayers;

    /// <summary>True when the player can drag the camera.</summary>
    public bool DragEnabled;

    readonly List<RayHit> _rayHits = [];
    readonly List<Hit> _hits = [];   // what lies under the present finger
    readonly Dictionary<int, Press> _pressedReceivers = [];   // who gets the click of each finger
    ZCamera _camera = null!;
    TouchDragTracker _dragTracker = null!;
    bool _isPressOverUI;
    int _newestTouch;

    static readonly List<RayHit> _found = [];

    readonly record struct Hit(Vector2 Point, IRayReceiver Receiver);

    readonly record struct Press(Vector2 Point, IRayClickReceiver Receiver);

    /// <summary>True when something in the room can be tapped at this place of the screen.</summary>
    public static bool IsAnythingAt(Vector2 screenPosition)
    {
        if (Camera.Main is not { } camera)
            return false;
        var place = camera.ScreenToWorld(new(screenPosition, 0));
        Physics.At(new(place.X, place.Y), Physics.AllLayers, _found);
        return _found.Exists(static hit =>
            hit.Collider.Get<IRayReceiver>() != null && InputLockFilter.IsAllowed(hit.Collider.SceneObject));
    }

    protected override void OnWake()
    {
        if (Get<ZCamera>() is not { } camera)
        {
            Prod.LogError("ZCaster> cant work without ZCamera!", this);
            Enabled = false;
            return;
        }
        _camera = camera;
        _dragTracker = new(camera);
    }

    protected override void OnUpdate()
    {
        var touches = Input.Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            // A quick tap comes and goes within one frame.
            if (touch.Id > _newestTouch && touch.Phase == TouchPhase.Ended)
                Process(touch with { Phase = TouchPhase.Began });
            _newestTouch = Math.Max(_newestTouch, touch.Id);
            Process(touch);
        }
        if (Input.HasMouse && !Input.MouseMakesTouches)
            ProcessMouse();
    }

    /// <summary>
    /// Tells of each press and release where it happened: in a slow frame the mouse may be elsewhere by now, and have clicked twice.
    /// </summary>
    void ProcessMouse()
    {
        var isClick = false;
        var changes = Input.PointerChanges;
        for (var i = 0; i < changes.Count; i++)
        {
            if (changes[i] is not { PointerId: MouseFinger, Kind: PointerChangeKind.Down or PointerChangeKind.Up } change)
                continue;
            isClick = true;
            ProcessMouse(change.Kind == PointerChangeKind.Down ? TouchPhase.Began : TouchPhase.Ended, change.Position);
        }
        if (!isClick && Input.MouseDelta != Vector2.Zero)
            ProcessMouse(TouchPhase.Moved, Input.MousePosition);
    }

    void ProcessMouse(TouchPhase phase, Vector2 position) => Process(new(MouseFinger, position, phase)
    {
        Delta = Input.MouseDelta,
        Pressure = phase == TouchPhase.Ended ? 0 : 1,
        Radius = 1,
    });

    void Process(in Touch touch)
    {
        Cast(touch);
        if (!IsInputEnabled)
        {
            CancelPresses();
            _dragTracker.Reset();
            return;
        }
        if (_isPressOverUI)
        {
            _dragTracker.Reset();
            return;
        }
        if (DragEnabled && _dragTracker.TryBeginDrag(touch))
            CancelPresses();
        if (_dragTracker.IsDragging)
            _dragTracker.ProcessTouch(touch);
        else
            Dispatch(touch);
    }

    static InputManager? Manager => CoreHub.IsGameRunning ? CoreHub.Input : null;

    static bool IsInputEnabled => Manager is not { InputEnabled: false };

    /// <summary>Finds everything that lies under a finger.</summary>
    void Cast(in Touch touch)
    {
        _hits.Clear();
        _isPressOverUI = false;
        if (InputLockFilter.IsLocked)
            return;
        _isPressOverUI = touch.Phase == TouchPhase.Began && Manager?.IsPressOverUI(touch.Id, touch.Position) == true;
        var ray = _camera.Camera.ScreenToRay(touch.Position);
        Physics.Raycast(ray.Origin, ray.Direction, Reach, LayerMask, _rayHits);
        foreach (var hit in _rayHits)
        {
            if (_hits.Count == MostHits)
                return;
            if (InputLockFilter.IsAllowed(hit.Collider.SceneObject) && hit.Collider.Get<IRayReceiver>() is { } receiver)
                _hits.Add(new(new(hit.Point.X, hit.Point.Y), receiver));
        }
    }

    void Dispatch(in Touch touch)
    {
        switch (touch.Phase)
        {
            case TouchPhase.Began:
                Begin(touch.Id);
                break;
            case TouchPhase.Moved or TouchPhase.Stationary:
                Stay(touch.Id);
                break;
            default:
                End(touch.Id);
                break;
        }
    }

    void Stay(int finger)
    {
        foreach (var (point, receiver) in _hits)
            if (receiver is IRayStayReceiver stay && SafeCastInvoker.CastStay(stay, finger, point))
                return;
    }

    void Begin(int finger)
    {
        foreach (var (point, receiver) in _hits)
        {
            if (receiver is IRayClickReceiver click)
                _pressedReceivers[finger] = new(point, click);
            if (receiver is IRayBeginReceiver begin && SafeCastInvoker.CastBegin(begin, finger, point))
                return;
        }
        foreach (var (point, receiver) in _hits)
            if (receiver is IRayUntakenReceiver untaken && SafeCastInvoker.CastUntaken(untaken, finger, point))
                return;
    }

    void End(int finger)
    {
        _pressedReceivers.Remove(finger, out var press);
        var isClicked = false;
        foreach (var (point, receiver) in _hits)
        {
            var isTaken = receiver is IRayEndReceiver end && SafeCastInvoker.CastEnd(end, finger, point);
            if (receiver == press.Receiver)
            {
                isClicked = true;
                SafeCastInvoker.CastClick(press.Receiver, finger, press.Point);
            }
            if (isTaken)
                break;
        }
        if (!isClicked && press.Receiver != null)
            SafeCastInvoker.CastCancelClick(press.Receiver, finger);
    }

    /// <summary>Tells everybody who waits for a click that it does not come.</summary>
    void CancelPresses()
    {
        if (_pressedReceivers.Count == 0)
            return;
        KeyValuePair<int, Press>[] presses = [.. _pressedReceivers];
        _pressedReceivers.Clear();
        foreach (var (finger, press) in presses)
        {
            if (press.Receiver is IRayEndReceiver end)
                SafeCastInvoker.CastEnd(end, finger, press.Point);
            SafeCastInvoker.CastCancelClick(press.Receiver, finger);
        }
    }

    protected override void OnEnable()
    {
        // Fingers that are on the screen already touched something else.
        foreach (var touch in Input.Touches)
            _newestTouch = Math.Max(_newestTouch, touch.Id);
    }

    protected override void OnDisable()
    {
        CancelPresses();
        _dragTracker?.Reset();
    }
}
