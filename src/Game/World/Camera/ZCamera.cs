using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Shows the restaurant in a window of any shape: an inner area is always in sight, and nothing outside an outer area is ever seen.
/// When the areas or the window change, the camera glides to its new place.
/// </summary>
public sealed class ZCamera : Behaviour
{
    const float MostSpeed = 10;   // units a second
    const float GlideSeconds = 0.25f;   // how far a camera that was let go still runs, in seconds of its speed

    static readonly Vector3 _endlessDepth = new(0, 0, 1.7014117e38f);

    [Authored] Camera _camera = null!;
    [Authored] float _smoothTime = 0.3f;
    Rect _clampArea;   // where the middle of the picture may lie
    float _targetSize, _sizeVelocity;
    Vector3 _targetPosition, _positionVelocity;
    Vector3 _dragOrigin;
    Vector3 _dragScale;   // units of the room for each pixel
    bool _isPlaced;

    public Camera Camera => _camera;

    /// <summary>The area of the room that is always in sight.</summary>
    public Bounds InnerBounds { get; private set; } = new(default, _endlessDepth + new Vector3(2.5f, 2.5f, 0));

    /// <summary>The area of the room beyond which nothing is seen.</summary>
    public Bounds OuterBounds { get; private set; } = new(default, _endlessDepth + new Vector3(5, 5, 0));

    public void SetZones(Bounds inner, Bounds outer)
    {
        InnerBounds = inner;
        OuterBounds = outer;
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
        Transform.Position = _targetPosition;
        _camera.OrthographicSize = _targetSize;
    }

    static Vector2 Flat(Vector3 v) => new(v.X, v.Y);

    public void DragStart() => _dragOrigin = Transform.Position;

    /// <param name="displacement">Pixels since the drag has begun.</param>
    public void DragMove(Vector3 displacement)
    {
        Transform.Position = _targetPosition = Clamp(_dragOrigin + displacement * _dragScale);
        _positionVelocity = default;
    }

    /// <summary>Lets the camera run on for a moment after a drag.</summary>
    /// <param name="velocity">How fast the finger was, in pixels a second.</param>
    public void DragStop(Vector2 velocity)
    {
        var glide = new Vector3(velocity, 0) * _dragScale * GlideSeconds;
        _targetPosition = Clamp(Transform.Position - glide);
    }

    Vector3 Clamp(Vector3 position)
    {
        var x = Math.Clamp(position.X, _clampArea.X, Math.Max(_clampArea.X, _clampArea.XMax));
        var y = Math.Clamp(position.Y, _clampArea.Y, Math.Max(_clampArea.Y, _clampArea.YMax));
        return new(x, y, Transform.Position.Z);
    }

    protected override void OnWake()
    {
        if (!_isPlaced)
        {
            _targetPosition = Transform.Position;
            _targetSize = _camera.OrthographicSize;
        }
        CoreHub.Events.OnScreenResolutionSwitched.AddListener(this, Fit);
    }

    protected override void OnUpdate()
    {
        var seconds = Time.UnscaledDelta;
        Transform.Position = Smoothing.Follow(Transform.Position, _targetPosition, ref _positionVelocity, _smoothTime, seconds, MostSpeed);
        var size = _camera.OrthographicSize;
        _camera.OrthographicSize = Smoothing.Follow(size, _targetSize, ref _sizeVelocity, _smoothTime, seconds, MostSpeed);
        if (_isPlaced)
            StayInside();
    }

    /// <summary>
    /// Keeps the picture inside the outer area. Without this, a window that has become wider would show the end of the room until the
    /// camera has glided to its place.
    /// </summary>
    void StayInside()
    {
        var height = _camera.OrthographicSize;
        var seen = new Bounds(Transform.Position with { Z = 0 }, new(height * _camera.Aspect, height, 0));
        var view = seen.MakeInnerAndKeepAspect(OuterBounds);
        Transform.Position = view.Center with { Z = Transform.Position.Z };
        _camera.OrthographicSize = view.Extents.Y;
    }
}
