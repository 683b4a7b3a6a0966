using Engine;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// A lit object with everything below it, and how all that was before. What joins the object or leaves it meanwhile is lit or put back
/// with the next frame.
/// </summary>
public sealed class TutorialHighlight
{
    readonly Dictionary<SceneObject, int> _formerLayers = [];
    readonly List<SceneObject> _gone = [];   // used within Light only
    readonly int _layer;
    Canvas? _addedCanvas;
    InterfaceRaycaster? _addedRaycaster;
    Action? _changed;

    internal TutorialHighlight(SceneObject target, bool isDark, HighlightKind kind, HighlightCameraKind camera)
    {
        Target = target;
        Dark = isDark;
        if (camera == HighlightCameraKind.Auto)
            camera = target.Transform is RectTransform ? HighlightCameraKind.UI : HighlightCameraKind.World;
        if (kind == HighlightKind.Auto)
            kind = camera == HighlightCameraKind.World ? HighlightKind.World : HighlightKind.UI;
        CameraKind = camera;
        _layer = HighlightLayers.GetLayer(kind);
        OriginCamera = CameraKind == HighlightCameraKind.World ? Camera.Main : LiftCanvas();
        if (OriginCamera != null)
            Light();
    }

    public SceneObject Target { get; }

    /// <summary>The camera that sees the object while it is not lit. Null when no camera could see it lit.</summary>
    public Camera? OriginCamera { get; }

    /// <summary>The outermost canvas around an object of the interface.</summary>
    public Canvas? RootCanvas { get; private set; }

    public HighlightCameraKind CameraKind { get; }

    /// <summary>True when the object asks for darkness around it.</summary>
    public bool Dark { get; private set; }

    internal HighlightCamera DrawnBy { get; set; } = null!;

    /// <summary>How many hold the object lit.</summary>
    internal int Holders { get; set; } = 1;

    public TutorialHighlight SetDark(bool isDark)
    {
        Dark = isDark;
        return this;
    }

    /// <summary>Adds a function that is called once, when the object goes out.</summary>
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

    /// <summary>Lights everything that is below the target now, and puts back what is there no longer.</summary>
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

    /// <summary>Lights a part of the target with everything below it, and counts them.</summary>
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

    /// <summary>Puts everything back as it was before it was lit.</summary>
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
        _addedCanvas = null;
        _addedRaycaster = null;
    }

    /// <summary>
    /// Makes the target a canvas of its own, for only a canvas can be drawn by itself; it can still be touched. Its outermost canvas is
    /// put into the world, where a second camera sees it, and stays there. Null when that is not possible.
    /// </summary>
    Camera? LiftCanvas()
    {
        var sheet = Target.GetInParents<Canvas>(includeInactive: true)?.Sheet;
        RootCanvas = sheet?.Root;
        if (RootCanvas is null or { Mode: CanvasMode.Overlay })
            return null;
        _addedCanvas = AddOrTakeOver<Canvas>();
        if (_addedCanvas != null)
        {
            // Drawn by itself, the target keeps its turn: a hand stays over the bubble that it points at.
            _addedCanvas.SortingLayer = sheet!.SortingLayer;
            _addedCanvas.SortingOrder = sheet.SortingOrder;
        }
        _addedRaycaster = AddOrTakeOver<InterfaceRaycaster>();
        if (RootCanvas.Mode == CanvasMode.Camera)
            RootCanvas.Mode = CanvasMode.World;
        return RootCanvas.ViewCamera;
    }

    /// <summary>Adds a component to the target, or takes over one that was about to go. Null when the target has one of its own.</summary>
    T? AddOrTakeOver<T>() where T : Component
    {
        if (Target.Get<T>() is not { } present)
            return Target.Add<T>();
        return present.CancelDoom() ? present : null;
    }
}
