using Engine;

namespace SVCore;

/// <summary>
/// Lets texts, pictures and bubbles show up over the world. The kinds of hints that everybody uses are listed here and asked for by name;
/// code that needs a kind of its own registers it.
/// </summary>
public sealed class FloatingHintManager : Behaviour, IScreenWorldConvertor
{
    /// <summary>The kind that stands in for missing ones. It has to be a text.</summary>
    const string DefaultKey = "default";

    const float SecondsPerCharacter = 0.2f;
    const float ShortestText = 1;   // seconds

    /// <summary>The canvas of the interface's hints.</summary>
    public Canvas? Canvas;

    /// <summary>The camera that shows the world; the main camera unless another one is set.</summary>
    public Camera? WorldCamera;

    /// <summary>The camera that shows the canvas.</summary>
    public Camera? UICamera
    {
        get
        {
            if (!field.IsAlive())
                field = Canvas?.ViewCamera;
            return field;
        }
    }

    /// <summary>The kinds of hints that exist from the start.</summary>
    public List<FloatingHintDescriptor> Descriptors = [];

    readonly Dictionary<string, HintPool> _pool = [];
    int _regGeneration;

    protected override void OnStart()
    {
        foreach (var descriptor in Descriptors)
            Register(descriptor);
    }

    /// <param name="customParent">The parent of the hints; usually the canvas, or the manager for hints in the world.</param>
    public void Register(FloatingHintDescriptor descriptor, Transform? customParent = null)
    {
        if (_pool.ContainsKey(descriptor.KeyType))
            throw new ArgumentException($"There are hints \"{descriptor.KeyType}\" already.");
        if (descriptor.Template is not { } template)
            throw new ArgumentException($"The hints \"{descriptor.KeyType}\" have no template.");
        _pool.Add(descriptor.KeyType, new(descriptor, customParent, this));
        if (!template.SceneObject.IsTemplate)
            template.SceneObject.SetActive(false);
    }

    public Hints<T> Register<T>(FloatingHintDescriptor<T> descriptor, Transform? customParent = null) where T : FloatingHint
    {
        var key = $"Auto_{++_regGeneration}";
        Register(FloatingHintDescriptor.SpawnFrom(descriptor, key), customParent);
        return new(this, key);
    }

    /// <summary>The kind of hints with this name; null when there is none.</summary>
    public Hints<T>? Get<T>(string key) where T : FloatingHint => _pool.ContainsKey(key) ? new(this, key) : null;

    /// <summary>Gives a hint that is switched on but not shown yet. Null without a camera for the world.</summary>
    public FloatingHint? Spawn(string key)
    {
        FindCameras();
        if (!WorldCamera.IsAlive() || _pool[key].Get() is not { } hint)
            return null;
        GiveCameras(hint);
        hint.SceneObject.SetActive(true);
        return hint.SetAnimationMode(hint.Descriptor!.Mode);
    }

    /// <summary>Shows a text over an object of the interface or of the world.</summary>
    public FloatingHint? Add(string text, Transform? transform, string key) => transform switch
    {
        null => null,
        RectTransform => AddScreen(text, transform.Position, key),
        _ => AddWorld(text, transform.Position, key),
    };

    public FloatingHint? AddWorld(string text, Vector3 position, string key)
    {
        FindCameras();
        return WorldCamera.IsAlive() ? AddScreen(text, WorldToScreen(position), key) : null;
    }

    /// <summary>Shows a text at a place of the interface. Long texts stay longer.</summary>
    public FloatingHint? AddScreen(string text, Vector3 position, string key)
    {
        FindCameras();
        var hint = GetAvailableHint(key);
        if (hint is not IFloatingText && key != DefaultKey)
            return AddScreen("!!!" + text, position, DefaultKey);
        if (hint is not IFloatingText label)
            throw new InvalidOperationException($"The hints \"{DefaultKey}\" have to be texts.");
        GiveCameras(hint);
        label.Show(text, position, Math.Max(text.Length * SecondsPerCharacter, ShortestText));
        return hint.SetAnimationMode(hint.Descriptor!.Mode);
    }

    public FloatingHint? GetAvailableHint(string key) => _pool.GetValueOrDefault(key)?.Get();

    /// <summary>Takes all hints away, except those that are to be kept.</summary>
    public void KillAll()
    {
        foreach (var pool in _pool.Values)
            pool.Complete(includeKept: false);
    }

    /// <summary>Takes all hints of a kind away.</summary>
    public void Kill(string key) => _pool.GetValueOrDefault(key)?.Complete(includeKept: true);

    public bool IsAnyActive
    {
        get
        {
            foreach (var pool in _pool.Values)
                if (pool.IsAnyActive)
                    return true;
            return false;
        }
    }

    /// <summary>Removes a kind of hints. Hints that are shown go in their own way first.</summary>
    public void Dispose(string key)
    {
        if (_pool.Remove(key, out var pool))
            pool.Dispose();
    }

    void FindCameras()
    {
        if (!WorldCamera.IsAlive())
            WorldCamera = Camera.Main;
    }

    void GiveCameras(FloatingHint hint)
    {
        hint.WorldCamera = WorldCamera;
        hint.UiCamera = UICamera;
    }

    public Vector3 WorldToScreen(Vector3 point) => World.PointTo(UICamera!, point);

    public Vector3 ScreenToWorld(Vector3 point) => UICamera!.PointTo(World, point);

    public Vector3 TransformToScreen(Transform transform) =>
        transform is RectTransform ? transform.Position : WorldToScreen(transform.Position);

    public Vector3 TransformToWorld(Transform transform) =>
        transform is RectTransform ? ScreenToWorld(transform.Position) : transform.Position;

    public Vector3 ViewportToScreen(Vector3 point) => UICamera!.ViewportToWorld(point);

    public Vector3 ViewportToWorld(Vector3 point) => World.ViewportToWorld(point);

    public Vector3 ScreenToViewport(Vector3 point) => UICamera!.WorldToViewport(point);

    public Vector3 WorldToViewport(Vector3 point) => World.WorldToViewport(point);

    Camera World
    {
        get
        {
            FindCameras();
            return WorldCamera!;
        }
    }
}
