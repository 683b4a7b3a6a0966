using Engine;
using Game.Background;
using Game.Level;

namespace Game.World;

/// <summary>Chooses what the camera shows: one pair of areas while a level is played, another one behind the menu.</summary>
public sealed class ZCameraController : Behaviour
{
    [Authored] ZCamera _camera = null!;
    [Authored] BoundData _ingameBounds = new(), _menuBounds = new();
    (float Scale, bool IsPlaying)? _shown;

    /// <summary>A pair of boxes in the room.</summary>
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
        foreach (var bounds in (BoundData[])[_ingameBounds, _menuBounds])
            bounds.OriginalInnerSize = bounds.Inner.Size;
        Apply(_menuBounds);
    }

    protected override void OnUpdate()
    {
        var wanted = (AppServicesHost.RemoteValues.IngameCameraScale.Value, GameSessionContext.Running?.State == SessionState.Play);
        if (wanted == _shown)
            return;
        _shown = wanted;
        var (scale, isPlaying) = wanted;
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
