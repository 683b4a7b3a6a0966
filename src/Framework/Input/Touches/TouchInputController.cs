using Engine;

namespace SVCore;

/// <summary>
/// A stick on the screen. It appears under a finger that touches the left half, and follows that finger like the left stick of a
/// controller.
/// </summary>
public sealed class TouchInputController : Behaviour
{
    const float RadiusInches = 0.25f;
    const int NoFinger = -1;

    /// <summary>The picture at the place where the finger has touched the screen.</summary>
    public RectTransform? JoySpawned;

    /// <summary>The picture that follows the finger as far as the radius reaches.</summary>
    public RectTransform? JoyPos;

    readonly AxisState _axisX = new(), _axisY = new();
    ControllerDevice? _controller;
    int _fingerId = NoFinger;
    Vector2 _origin;
    float _radius = 100;   // pixels

    public void ShowSelf() => SceneObject.SetActive(true);

    public void HideSelf() => SceneObject.SetActive(false);

    public void HandleTouch(in Touch touch)
    {
        if (touch.Id == _fingerId && !touch.IsDown)
        {
            Release();
            return;
        }
        if (touch.Phase == TouchPhase.Began && _fingerId == NoFinger && touch.Position.X < Screen.Width / 2f)
            Capture(touch);
        if (touch.Id == _fingerId)
            Follow(touch.Position);
    }

    protected override void OnWake()
    {
        _controller = new()
        {
            Id = InputDevice.OnScreenTouch,
            LookupName = $"VC#{Id}",
            Name = Name,
            DisplayName = Name,
            Axes = [_axisX, _axisY],
            AxisNames = ["Left Stick X", "Left Stick Y"],
            OnEnabled = ShowSelf,
            OnDisabled = HideSelf,
        };
        _radius = Screen.Dpi * RadiusInches;
        Show(false);
    }

    /// <summary>Adds the stick to the devices. It is hidden until all devices are switched on.</summary>
    protected override void OnStart()
    {
        Input.MouseMakesTouches = true;
        CoreHub.Input.Devices.Add(_controller!);
        CoreHub.Input.Devices.Disable(_controller!);
    }

    protected override void OnUpdate()
    {
        for (var i = 0; i < Input.Touches.Count; i++)
            HandleTouch(Input.Touches[i]);
    }

    protected override void OnDisable() => Release();

    protected override void OnDestroy()
    {
        if (_controller != null && CoreHub.Core.IsAlive())
            CoreHub.Input?.Devices.Remove(_controller);
    }

    void Capture(in Touch touch)
    {
        _fingerId = touch.Id;
        _origin = touch.Position;
        Place(JoySpawned, _origin);
        Show(true);
    }

    void Follow(Vector2 position)
    {
        var offset = position - _origin;
        if (offset.Length() > _radius)
            offset = Vector2.Normalize(offset) * _radius;
        Place(JoyPos, _origin + offset);
        _axisX.Value = offset.X / _radius;
        _axisY.Value = offset.Y / _radius;
    }

    void Release()
    {
        _fingerId = NoFinger;
        _axisX.Value = 0;
        _axisY.Value = 0;
        Show(false);
    }

    void Show(bool visible)
    {
        if (JoySpawned.IsAlive())
            JoySpawned.SceneObject.SetActive(visible);
        if (JoyPos.IsAlive())
            JoyPos.SceneObject.SetActive(visible);
    }

    // In the space of the interface's camera, a pixel of the screen is a unit.
    static void Place(RectTransform? what, Vector2 position)
    {
        if (what.IsAlive())
            what.Position = new(position, what.Position.Z);
    }
}
