namespace Engine;

/// <summary>
/// Keeps the camera beside it so that one unit is one pixel and the lower left corner of the screen is the origin:
/// on canvases of this camera, a place in the world is also the pointer's place on the screen.
/// </summary>
[Requires(typeof(Camera))]
public sealed class InterfaceCamera : Behaviour
{
    static readonly List<InterfaceCamera> _all = [];

    static InterfaceCamera() => GameLoop.OnReset(_all.Clear);

    protected internal override void OnEnable()
    {
        _all.Add(this);
        Fit();
    }

    protected internal override void OnDisable() => _all.Remove(this);

    internal static void FitAll()
    {
        for (var i = 0; i < _all.Count; i++)
            _all[i].Fit();
    }

    void Fit()
    {
        var camera = Get<Camera>()!;
        var size = camera.PixelSize;
        camera.OrthographicSize = size.Y / 2;
        Transform.Position = new(size / 2, Transform.Position.Z);
    }
}
