using Engine;
using Game.Background;
using Game.Level;

namespace Game.World;

/// <summary>Chooses which part of the room the camera shows: one while a level is played, another one behind the menu.</summary>
public sealed class ZCameraController : Behaviour
{
    [Authored] ZCamera _camera = null!;
    [Authored] BoundData _ingameBounds = new();
    [Authored] BoundData _menuBounds = new();
    (float Scale, bool IsPlaying)? _shown;

    /// <summary>A part of the room, as two boxes in it; <see cref="ZCamera"/> says what they mean.</summary>
    [Authored]
    public sealed class BoundData
    {
        public BoxCollider Inner = null!, Outer = null!;

        internal Vector2 OriginalInnerSize { get; set; }
    }

    public ZCamera Camera => _camera;

    public BoundData IngameBounds => _ingameBounds;

    public BoundData MenuBounds => _menuBounds;

    protected override void OnWake()
    {
        _ingameBounds.OriginalInnerSize = _ingameBounds.Inner.Size;
        _menuBounds.OriginalInnerSize = _menuBounds.Inner.Size;
        Apply(_menuBounds);
    }

    protected override void OnUpdate()
    {
        var scale = AppServicesHost.RemoteValues.IngameCameraScale.Value;
        var isPlaying = GameSessionContext.Running?.State == SessionState.Play;
        if (_shown == (scale, isPlaying))
            return;
        _shown = (scale, isPlaying);
        var bounds = isPlaying ? _ingameBounds : _menuBounds;
        bounds.Inner.Size = bounds.OriginalInnerSize * (scale > 0 ? scale : 1);
        Apply(bounds);
    }

    void Apply(BoundData bounds) => _camera.SetZones(ToBounds(bounds.Inner), ToBounds(bounds.Outer));

    internal static Bounds ToBounds(BoxCollider box)
    {
        var center = box.Transform.Position + new Vector3(box.Offset, 0);
        return new(center with { Z = 0 }, new(box.Size / 2, 0));
    }
}
