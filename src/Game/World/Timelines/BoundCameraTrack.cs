using Engine;
using Varnholt.Tools;

namespace Game.World;

/// <summary>Lets a camera go from one part of a room to another, in a window of any shape.</summary>
[Authored]
public sealed class BoundCameraTrack : TimelineTrack
{
    protected override Type BoundType => typeof(Camera);

    protected override TimelineMixer CreateMixer(int inputCount) => new CameraFitBehaviour();
}

/// <summary>A way of the camera. Each end of it is an inner and an outer box; <see cref="ZCamera"/> says what they mean.</summary>
[Authored]
public sealed class BoundCameraClip : TimelineClip
{
    // Without a start the camera shows the end all the time.
    public BoxCollider? StartInner;
    public BoxCollider? StartOuter;
    public BoxCollider EndInner = null!;
    public BoxCollider EndOuter = null!;
    public AnimationCurve Curve = AnimationCurve.EaseInOut(0, 0, 1, 1);

    protected override object CreateBehaviour() => this;
}

sealed class CameraFitBehaviour : TimelineMixer
{
    public override void Process(EngineObject? bound, ReadOnlySpan<TimelineInput> inputs)
    {
        if (bound is not Camera camera)
            return;
        foreach (var input in inputs)
        {
            if (input.Weight <= 0)
                continue;
            var clip = (BoundCameraClip)input.Behaviour;
            var view = Fit(camera, clip.EndInner, clip.EndOuter);
            if (clip is { StartInner: { } inner, StartOuter: { } outer })
            {
                var start = Fit(camera, inner, outer);
                var way = Math.Clamp(clip.Curve.Evaluate(input.Phase), 0, 1);
                view = new(Vector3.Lerp(start.Center, view.Center, way), Vector3.Lerp(start.Extents, view.Extents, way));
            }
            camera.OrthographicSize = view.Extents.Y;
            camera.Transform.Position = view.Center with { Z = camera.Transform.Position.Z };
        }
    }

    static Bounds Fit(Camera camera, BoxCollider inner, BoxCollider outer) =>
        ZCameraController.ToBounds(inner).GetOuter(camera.Aspect).MakeInnerAndKeepAspect(ZCameraController.ToBounds(outer));
}
