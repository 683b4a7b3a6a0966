using Engine;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// One thing that stands in the light, with all that is below it, and how it was before. What joins it or leaves it meanwhile is lit or
/// put back with the next frame.
/// </summary>
public sealed class TutorialHighlight
{
    readonly Dictionary<SceneObject, int> _formerLayers = [];
    readonly List<SceneObject> _gone = [];
    readonly int _layer;
    Canvas? _addedCanvas;
    InterfaceRaycaster? _addedRaycaster;
    Action? _changed;

    internal TutorialHighlight(SceneObject target, bool isDark, HighlightKind kind, HighlightCameraKind camera)
    {
        (Target, Dark) = (target, isDark);
        CameraKind = camera != HighlightCameraKind.Auto ? camera : target.Transform is RectTransform ? HighlightCameraKind.UI : HighlightCameraKind.World;
        _layer = HighlightLayers.GetLayer(kind != HighlightKind.Auto ? kind : CameraKind == HighlightCameraKind.World ? HighlightKind.World : HighlightKind.UI);
        OriginCamera = CameraKind == HighlightCameraKind.World ? Camera.Main : LiftCanvas();
        if (OriginCamera != null)
            Light();
    }

    public SceneObject Target { get; }

    /// <summary>None when nobody could see it lit.</summary>
    public Camera? OriginCamera { get; }

    /// <summary>The outermost canvas around a thing of the interface.</summary>
    public Canvas? RootCanvas { get; private set; }

    public HighlightCameraKind CameraKind { get; }

    /// <summary>It asks for darkness around it.</summary>
    public bool Dark { get; private set; }

    internal HighlightCamera DrawnBy { get; set; } = null!;

    /// <summary>How many want it lit.</summary>
    internal int Holders { get; set; } = 1;

    public TutorialHighlight SetDark(bool isDark)
    {
        Dark = isDark;
        return this;
    }

    /// <summary>Called once, when the light goes out.</summary>
    public TutorialHighlight AddChangedCallback(Action callback)
    {
        _changed += callback;
        return this;
    }

    internal void TellChanged()
    {
        var changed = _changed;
        _changed = null;
        changed?.Invoke();
    }

    /// <summary>Lights all that is below the target now, and nothing else.</summary>
    internal void Light()
    {
        if (Light(Target.Transform) >= _formerLayers.Count)
            return;
        foreach (var lit in _formerLayers.Keys)
            if (!lit.IsAlive() || !lit.Transform.IsBelow(Target.Transform))
                _gone.Add(lit);
        foreach (var gone in _gone)
        {
            if (gone.IsAlive())
                gone.Layer = _formerLayers[gone];
            _formerLayers.Remove(gone);
        }
        _gone.Clear();
    }

    int Light(Transform part)
    {
        var o = part.SceneObject;
        if (!HighlightLayers.IsLit(o.Layer))
        {
            _formerLayers[o] = o.Layer;
            o.Layer = _layer;
        }
        var count = 1;
        for (var i = 0; i < part.ChildCount; i++)
            count += Light(part.GetChild(i));
        return count;
    }

    /// <summary>Makes everything as it was.</summary>
    public void Restore()
    {
        foreach (var (o, layer) in _formerLayers)
            if (o.IsAlive())
                o.Layer = layer;
        _formerLayers.Clear();
        if (_addedCanvas.IsAlive())
        {
            _addedRaycaster.Doom();
            _addedCanvas.Doom();
        }
        (_addedCanvas, _addedRaycaster) = (null, null);
    }

    /// <summary>
    /// Only a canvas can be drawn by itself: the target becomes one, and can still be touched. Its outermost canvas has to stand in the
    /// world, so that a second camera sees it; it stays there.
    /// </summary>
    Camera? LiftCanvas()
    {
        var sheet = Target.GetInParents<Canvas>(includeInactive: true)?.Sheet;
        RootCanvas = sheet?.Root;
        if (RootCanvas is null or { Mode: CanvasMode.Overlay })
            return null;
        _addedCanvas = AddOrTakeOver<Canvas>();
        // Drawn by itself, it keeps its turn: a hand stays over the bubble that it points at.
        if (_addedCanvas != null)
            (_addedCanvas.SortingLayer, _addedCanvas.SortingOrder) = (sheet!.SortingLayer, sheet.SortingOrder);
        _addedRaycaster = AddOrTakeOver<InterfaceRaycaster>();
        if (RootCanvas.Mode == CanvasMode.Camera)
            RootCanvas.Mode = CanvasMode.World;
        return RootCanvas.ViewCamera;
    }

    /// <summary>None when the target has one of its own.</summary>
    T? AddOrTakeOver<T>() where T : Component =>
        Target.Get<T>() is not { } present ? Target.Add<T>() : present.CancelDoom() ? present : null;
}
