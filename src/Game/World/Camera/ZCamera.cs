using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Shows the restaurant in a window of any shape: one area stays in sight, and nothing outside a second one is ever seen.
/// It glides there when the areas or the window change.
/// </summary>
public sealed class ZCamera : Behaviour
{
    const float MostSpeed = 10;   // units a second
    const float GlideSeconds = 0.25f;   // how far a camera that was let go still runs, in seconds of its speed

    static readonly Vector3 _endlessDepth = new(0, 0, 1.7014117e38f);

    [Authored] Camera _camera = null!;
    [Authored] float _smoothTime = 0.3f;
    Rect _clampArea;
    float _targetSize, _sizeVelocity;
    Vector3 _targetPosition, _positionVelocity, _dragScale, _dragOrigin;
    bool _isPlaced;

    public Camera Camera => _camera;

    /// <summary>What has to be seen.</summary>
    public Bounds InnerBounds { get; private set; } = new(default, _endlessDepth + new Vector3(2.5f, 2.5f, 0));

    /// <summary>The most that may be seen.</summary>
    public Bounds OuterBounds { get; private set; } = new(default, _endlessDepth + new Vector3(5, 5, 0));

    public void SetZones(Bounds inner, Bounds outer)
    {
        (InnerBounds, OuterBounds) = (inner, outer);
        Fit();
    }

    void Fit()
    {
        var view = InnerBounds.GetOuter(_camera.Aspect).MakeInnerAndKeepAspect(OuterBounds);
        _targetSize = view.Extents.Y;
        _targetPosition = view.Center with { Z = Transform.Position.Z };
        _dragScale = new(_targetSize * 2 / _camera.PixelSize.Y);
        _clampArea = Rect.FromCorners(Flat(OuterBounds.Min + view.Extents), Flat(OuterBounds.Max - view.Extents));
        if (_isPlaced)
            return;
        // Nobody has seen the room yet, so there is nothing from which to glide.
        _isPlaced = true;
        (Transform.Position, _camera.OrthographicSize) = (_targetPosition, _targetSize);
    }

    static Vector2 Flat(Vector3 v) => new(v.X, v.Y);

    public void DragStart() => _dragOrigin = Transform.Position;

    /// <param name="displacement">Pixels since the start.</param>
    public void DragMove(Vector3 displacement)
    {
        Transform.Position = _targetPosition = Clamp(_dragOrigin + displacement * _dragScale);
        _positionVelocity = default;
    }

    /// <summary>Runs on for a moment and stays there.</summary>
    /// <param name="velocity">Pixels a second that the finger had.</param>
    public void DragStop(Vector2 velocity) => _targetPosition = Clamp(Transform.Position - new Vector3(velocity, 0) * _dragScale * GlideSeconds);

    Vector3 Clamp(Vector3 position) =>
        new(Math.Clamp(position.X, _clampArea.X, Math.Max(_clampArea.X, _clampArea.XMax)), Math.Clamp(position.Y, _clampArea.Y, Math.Max(_clampArea.Y, _clampArea.YMax)), Transform.Position.Z);

    protected override void OnWake()
    {
        if (!_isPlaced)
            (_targetPosition, _targetSize) = (Transform.Position, _camera.OrthographicSize);
        CoreHub.Events.OnScreenResolutionSwitched.AddListener(this, Fit);
    }

    protected override void OnUpdate()
    {
        var seconds = Time.UnscaledDelta;
        Transform.Position = Smoothing.Follow(Transform.Position, _targetPosition, ref _positionVelocity, _smoothTime, seconds, MostSpeed);
        _camera.OrthographicSize = Smoothing.Follow(_camera.OrthographicSize, _targetSize, ref _sizeVelocity, _smoothTime, seconds, MostSpeed);
        if (_isPlaced)
            StayInside();
    }

    /// <summary>A window that has become wider would else see the end of the room until the camera has glided to its place.</summary>
    void StayInside()
    {
        var height = _camera.OrthographicSize;
        var view = new Bounds(Transform.Position with { Z = 0 }, new(height * _camera.Aspect, height, 0)).MakeInnerAndKeepAspect(OuterBounds);
        (Transform.Position, _camera.OrthographicSize) = (view.Center with { Z = Transform.Position.Z }, view.Extents.Y);
    }
}
