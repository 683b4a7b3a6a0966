using System.Linq;

namespace Engine;

/// <summary>
/// What a developer can have drawn by name: scenes that code adds here, and besides them every template,
/// picture and folder of pictures.
/// </summary>
public static class Drawables
{
    static readonly SortedDictionary<string, Action> _scenes = new(StringComparer.OrdinalIgnoreCase);

    public static IEnumerable<string> Names => _scenes.Keys;

    /// <summary>Adds a scene. What it builds may take its time: the moment of the picture is chosen when it is drawn.</summary>
    public static void Add(string name, Action build) => _scenes[name] = build;

    /// <summary>Puts it into the empty scene, with a camera if it brings none. False, with a line in the log, when there is no such thing.</summary>
    public static bool Open(string name)
    {
        if (_scenes.TryGetValue(name, out var build)) build();
        else if (Assets.Exists(name) && Assets.Template(name) is { } template) template.Copy();
        else if (SpriteLibrary.PathsIn(name).ToArray() is { Length: > 0 } folder) ContactSheet.Show(folder);
        else if (SpriteLibrary.TryFind(name, out var problem) is { } sprite) ContactSheet.Show([sprite.Name]);
        else
        {
            Log.Error($"Nothing to draw is called \"{name}\"{Nearest.Hint(name, Names.Concat(Assets.PathsIn("templates")).Concat(SpriteLibrary.PathsIn()))}. ({problem})");
            return false;
        }
        if (Scenes.Find<Camera>() == null) AddCamera();
        return true;
    }

    /// <summary>Shows 1920 x 1080 pixels of sprites at a hundred to a unit, around the origin.</summary>
    public static Camera AddCamera()
    {
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.OrthographicSize = 5.4f;
        camera.Background = new Color32(0xFB, 0xE9, 0xCD, 255);
        return camera;
    }
}
