using System.Linq;
using System.Reactive.Disposables;
using Engine;

namespace Game.World;

/// <summary>
/// Lights things of the interface and of the room: they lie over a darkness that covers everything else. Lit things may lie in each
/// other and go out in any order. One that is destroyed goes out by itself.
/// </summary>
public static class Highlighter
{
    const float WorldDepth = 998;
    const float CanvasDepth = 999;

    static readonly Dictionary<SceneObject, TutorialHighlight> _records = [];
    static readonly Dictionary<Canvas, HighlightCamera> _canvasCameras = [];
    static readonly HashSet<TutorialHighlight> _fading = [];
    static HighlightCamera? _worldCamera;

    static Highlighter() => GameLoop.OnReset(static () =>
    {
        _records.Clear();
        _canvasCameras.Clear();
        _fading.Clear();
        _worldCamera = null;
        Changed = null;
    });

    /// <summary>Raised when something was lit or has gone out.</summary>
    public static event Action? Changed;

    public static bool IsAnyHighlighted => _records.Count > 0 || _fading.Count > 0;

    public static int HighlightedCount => _records.Count;

    public static IReadOnlyCollection<SceneObject> Targets => _records.Keys;

    public static bool IsHighlighted(SceneObject? target) => target.IsAlive() && _records.ContainsKey(target);

    public static TutorialHighlight? GetRecord(SceneObject target) => _records.GetValueOrDefault(target);

    /// <summary>
    /// Lights an object until the result is disposed. When several hold the same object lit, it goes out after the last of them.
    /// Nothing happens to an object that was destroyed.
    /// </summary>
    public static IDisposable Hold(SceneObject? target, bool isDark = true)
    {
        if (!target.IsAlive())
            return Disposable.Empty;
        if (_records.TryGetValue(target, out var record) && !_fading.Contains(record))
            record.Holders++;
        else if (!Highlight(target, isDark: isDark))
            return Disposable.Empty;
        record = _records[target];
        return Disposable.Create(() =>
        {
            // The object may have gone out and been lit anew since.
            if (GetRecord(target) == record && --record.Holders <= 0)
                Unhighlight(target);
        });
    }

    /// <summary>Lights an object. False when it is lit already, or when no camera could see it lit.</summary>
    /// <param name="isDark">False when the object needs no darkness around it.</param>
    public static bool Highlight(SceneObject target, HighlightKind kind = HighlightKind.Auto,
        HighlightCameraKind camera = HighlightCameraKind.Auto, bool isDark = true)
    {
        if (!target.IsAlive() || HighlightFader.Instance is not { } fader)
            return false;
        // What is still leaving the light makes room for the next.
        if (_fading.Count > 0)
            EndFading();
        if (_records.ContainsKey(target))
            return false;
        var record = new TutorialHighlight(target, isDark, kind, camera);
        if (record.OriginCamera == null)
        {
            record.Restore();
            return false;
        }
        record.DrawnBy = FindCamera(record);
        record.DrawnBy.DockedNodes.Add(record);
        _records.Add(target, record);
        fader.Register(record.DrawnBy);
        Changed?.Invoke();
        return true;
    }

    public static void Unhighlight(SceneObject target)
    {
        if (!_records.Remove(target, out var record))
            return;
        _fading.Remove(record);
        record.Restore();
        // A part of another lit thing stays in its light.
        foreach (var other in _records.Values)
            if (other.Target.IsAlive())
                other.Light();
        record.DrawnBy.DockedNodes.Remove(record);
        HighlightFader.Instance?.Release(record.DrawnBy);
        record.TellChanged();
        Changed?.Invoke();
    }

    /// <param name="immediately">False leaves things over the darkness until that has gone.</param>
    public static void UnhighlightAll(bool immediately = true)
    {
        if (immediately || HighlightFader.Instance is not { Opacity: > 0 })
        {
            foreach (var target in _records.Keys.ToArray())
                Unhighlight(target);
            return;
        }
        foreach (var record in _records.Values)
        {
            record.SetDark(false);
            _fading.Add(record);
        }
    }

    public static void SetDark(SceneObject target, bool isDark) => GetRecord(target)?.SetDark(isDark);

    /// <summary>Chooses the layer of all things of the room that are lit from now on.</summary>
    public static void SetWorldLayer(int layer) => HighlightLayers.SetWorld(layer);

    /// <summary>Puts out what was waiting for the end of the darkness, and removes cameras that nobody needs.</summary>
    internal static void EndFading()
    {
        foreach (var record in _fading.ToArray())
            Unhighlight(record.Target);
        foreach (var camera in _canvasCameras.Values.Append(_worldCamera).ToArray())
            if (camera.IsAlive())
                HighlightFader.Instance?.Release(camera);
    }

    /// <summary>True when a canvas is drawn by another camera. All lit canvases share a layer, but each is drawn only once.</summary>
    internal static bool HasOtherCamera(Canvas canvas, HighlightCamera camera) =>
        _canvasCameras.GetValueOrDefault(canvas.Root) is { } other && other != camera && other.IsAlive();

    internal static void Forget(HighlightCamera camera)
    {
        if (_worldCamera == camera)
            _worldCamera = null;
        if (camera.OriginCanvas is { } canvas && _canvasCameras.GetValueOrDefault(canvas) == camera)
            _canvasCameras.Remove(canvas);
    }

    static HighlightCamera FindCamera(TutorialHighlight record) => record.CameraKind == HighlightCameraKind.World
        ? FindWorldCamera(record.OriginCamera!)
        : FindCanvasCamera(record.RootCanvas!, record.OriginCamera!);

    static HighlightCamera FindWorldCamera(Camera origin)
    {
        if (!_worldCamera.IsAlive())
        {
            var layer = HighlightLayers.GetLayer(HighlightKind.World);
            _worldCamera = HighlightCamera.Make("World-Highlighter", layer, WorldDepth, origin, null);
        }
        return _worldCamera;
    }

    static HighlightCamera FindCanvasCamera(Canvas canvas, Camera origin)
    {
        if (_canvasCameras.GetValueOrDefault(canvas) is { } found && found.IsAlive())
            return found;
        var layer = HighlightLayers.GetLayer(HighlightKind.UI);
        var depth = Math.Max(CanvasDepth, origin.Depth);   // canvases that always lie over the darkness keep their turn
        var made = HighlightCamera.Make($"{canvas.Name}-Highlighter", layer, depth, origin, canvas);
        _canvasCameras[canvas] = made;
        return made;
    }
}
