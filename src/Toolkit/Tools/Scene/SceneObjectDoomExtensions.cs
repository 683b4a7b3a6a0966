using Engine;
using Varnholt.Tools.DictionaryExtensions;

namespace Varnholt.Tools;

/// <summary>
/// Marks objects and single components for destruction. Until the frame's updates are over a mark can be taken
/// back; then all that is marked is destroyed together.
/// </summary>
public static class SceneObjectDoomExtensions
{
    // The pass swaps these for the empty spares first, so that what it destroys may doom more: that waits
    // for the next pass.
    static HashSet<SceneObject> _doomedObjects = [];
    static HashSet<SceneObject> _spareObjects = [];
    static Dictionary<SceneObject, DoomedComponents> _doomedComponents = [];
    static Dictionary<SceneObject, DoomedComponents> _spareComponents = [];

    static SceneObjectDoomExtensions() => GameLoop.OnReset(static () =>
    {
        _doomedObjects.Clear();
        _doomedComponents.Clear();
    });

    public static void Doom(this SceneObject? sceneObject)
    {
        if (sceneObject.IsAlive())
            _doomedObjects.Add(sceneObject);
    }

    /// <summary>Takes the mark back. False when the object was not marked.</summary>
    public static bool CancelDoom(this SceneObject? sceneObject) =>
        sceneObject.IsAlive() && _doomedObjects.Remove(sceneObject);

    public static bool IsDoomed(this SceneObject? sceneObject) =>
        sceneObject.IsAlive() && _doomedObjects.Contains(sceneObject);

    /// <summary>Switches the object off and takes it out of its parent at once; it ends with the frame.</summary>
    public static void DoomImmediate(this SceneObject? sceneObject)
    {
        if (!sceneObject.IsAlive())
            return;
        sceneObject.SetActive(false);
        sceneObject.Transform.SetParent(null);
        sceneObject.Destroy();
    }

    public static void Doom(this Component? component)
    {
        var owner = ExtractSceneObject(component);
        if (owner == null)
            return;
        var doomed = _doomedComponents.GetOrCreateDefault(owner);
        if (doomed.Map.Add(component!))
            doomed.Order.Add(component!);
    }

    /// <inheritdoc cref="CancelDoom(SceneObject?)"/>
    public static bool CancelDoom(this Component? component) =>
        ExtractSceneObject(component) is { } owner
        && _doomedComponents.TryGetValue(owner, out var doomed)
        && doomed.Map.Remove(component!)
        && doomed.Order.Remove(component!);

    public static bool IsDoomed(this Component? component) =>
        ExtractSceneObject(component) is { } owner
        && _doomedComponents.TryGetValue(owner, out var doomed)
        && doomed.Map.Contains(component!);

    /// <summary>The object that carries the component, or none when either is gone.</summary>
    public static SceneObject? ExtractSceneObject(this Component? component) =>
        component.IsAlive() && component.SceneObject.IsAlive() ? component.SceneObject : null;

    /// <summary>Hangs the pass into the frame. Runs once, before the first scene.</summary>
    public static void RegisterCoreUpdates()
    {
        var loop = GameLoop.Steps;
        UpdateLoopUtils.SetBefore<FrameSteps.AfterUpdates.FrameReady>(
            ref loop, DestroyProcessor, typeof(SceneObjectDoomExtensions));
        GameLoop.Steps = loop;
    }

    /// <summary>Destroys all that is marked.</summary>
    public static void DestroyProcessor()
    {
        if (_doomedObjects.Count == 0 && _doomedComponents.Count == 0)
            return;

        (_doomedObjects, _spareObjects) = (_spareObjects, _doomedObjects);
        (_doomedComponents, _spareComponents) = (_spareComponents, _doomedComponents);

        // An object takes its components along.
        foreach (var sceneObject in _spareObjects)
            sceneObject.DestroyNow();

        foreach (var doomed in _spareComponents.Values)
        {
            foreach (var component in doomed.Order)
            {
                if (component.IsAlive())
                    component.DestroyNow();
            }
        }

        _spareObjects.Clear();
        _spareComponents.Clear();
    }
}
