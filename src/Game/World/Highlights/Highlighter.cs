using System.Linq;
using System.Reactive.Disposables;
using Engine;
using SVCore;

namespace Game.World;

/// <summary>
/// Lifts things of the interface and of the room over a darkness that covers everything else. Lit things may lie in each other and are
/// put back in any order; one that is destroyed gives its light back by itself.
/// </summary>
public static class Highlighter
{
    const float WorldDepth = 998, CanvasDepth = 999;

    static readonly Dictionary<SceneObject, TutorialHighlight> _records = [];
    static readonly Dictionary<Canvas, HighlightCamera> _canvasCameras = [];
    static readonly HashSet<TutorialHighlight> _fading = [];
    static HighlightCamera? _worldCamera;

    static Highlighter() => GameLoop.OnReset(static () =>
    {
        _records.Clear();
        _canvasCameras.Clear();
        _fading.Clear();
        (_worldCamera, Changed) = (null, null);
    });

    /// <summary>Something was lit, or is so no longer.</summary>
    public static event Action? Changed;

    public static bool IsAnyHighlighted => _records.Count > 0 || _fading.Count > 0;

    public static int HighlightedCount => _records.Count;

    public static IReadOnlyCollection<SceneObject> Targets => _records.Keys;

    public static bool IsHighlighted(SceneObject? target) => target.IsAlive() && _records.ContainsKey(target);

    public static TutorialHighlight? GetRecord(SceneObject target) => _records.GetValueOrDefault(target);

    /// <summary>
    /// Lights it until the result is disposed. Whoever else holds it lit keeps it so: this is what lessons use. Nothing happens to a
    /// thing that is gone.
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
            // It may have gone out and been lit anew since.
            if (GetRecord(target) == record && --record.Holders <= 0)
                Unhighlight(target);
        });
    }

    /// <summary>False when it is lit already, or nobody could see it.</summary>
    public static bool Highlight(SceneObject target, HighlightKind kind = HighlightKind.Auto, HighlightCameraKind camera = HighlightCameraKind.Auto, bool isDark = true)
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

    /// <param name="immediately">Otherwise things stay over the darkness until it has gone.</param>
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

    /// <summary>For all that is lit from now on.</summary>
    public static void SetWorldLayer(int layer) => HighlightLayers.SetWorld(layer);

    /// <summary>It is light again: cameras that nobody needs go.</summary>
    internal static void EndFading()
    {
        foreach (var record in _fading.ToArray())
            Unhighlight(record.Target);
        foreach (var camera in _canvasCameras.Values.Append(_worldCamera).ToArray())
            if (camera.IsAlive())
                HighlightFader.Instance?.Release(camera);
    }

    /// <summary>All lit canvases share a layer, but each needs to be drawn only once.</summary>
    internal static bool HasOtherCamera(Canvas canvas, HighlightCamera camera) =>
        _canvasCameras.GetValueOrDefault(canvas.Root) is { } other && other != camera && other.IsAlive();

    internal static void Forget(HighlightCamera camera)
    {
        if (_worldCamera == camera)
            _worldCamera = null;
        if (camera.OriginCanvas is { } canvas && _canvasCameras.GetValueOrDefault(canvas) == camera)
            _canvasCameras.Remove(canvas);
    }

    static HighlightCamera FindCamera(TutorialHighlight record)
    {
        if (record.CameraKind == HighlightCameraKind.World)
            return _worldCamera.IsAlive() ? _worldCamera
                : _worldCamera = HighlightCamera.Make("World-Highlighter", HighlightLayers.GetLayer(HighlightKind.World), WorldDepth, record.OriginCamera, null);
        var canvas = record.RootCanvas!;
        if (_canvasCameras.GetValueOrDefault(canvas) is { } found && found.IsAlive())
            return found;
        // Canvases that always lie over the darkness keep their turn.
        return _canvasCameras[canvas] = HighlightCamera.Make($"{canvas.Name}-Highlighter", HighlightLayers.GetLayer(HighlightKind.UI),
            Math.Max(CanvasDepth, record.OriginCamera!.Depth), record.OriginCamera, canvas);
    }
}
