using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>
/// Builds a scene that a developer can have drawn by this name, such as "gallery/buttons". For static methods; a text as parameter gets
/// what follows a #.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class DrawnAsAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

/// <summary>
/// What a developer can have drawn by name: the methods marked with <see cref="DrawnAsAttribute"/>, and besides them
/// every template, picture and folder of pictures.
/// </summary>
public static class Drawables
{
    const BindingFlags OwnStaticMethods =
        BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly SortedDictionary<string, Action<string>> _scenes = new(StringComparer.OrdinalIgnoreCase);
    static readonly HashSet<Assembly> _searched = [];

    public static IEnumerable<string> Names
    {
        get
        {
            Search();
            return _scenes.Keys;
        }
    }

    /// <summary>
    /// Puts what has this name into the empty scene, with a camera if it brings none. False, with a line in the log, when there is no
    /// such thing.
    /// </summary>
    public static bool Open(string name)
    {
        Search();
        var part = name.IndexOf('#');
        if (_scenes.TryGetValue(part < 0 ? name : name[..part], out var build))
            build(part < 0 ? "" : name[(part + 1)..]);
        else if (FigureSheet.TryShow(name))
        {
        }
        else if (Assets.Exists(name) && Assets.Template(name) is { } template)
            template.Copy();
        else if (SpriteLibrary.PathsIn(name).ToArray() is { Length: > 0 } folder)
            ContactSheet.Show(folder);
        else if (SpriteLibrary.TryFind(name, out var problem) is { } sprite)
            ContactSheet.Show([sprite.Name]);
        else
        {
            var known = Names.Concat(Assets.PathsIn("templates")).Concat(SpriteLibrary.PathsIn());
            Log.Error($"Nothing to draw is called \"{name}\"{Nearest.Hint(name, known)}. ({problem})");
            return false;
        }
        if (Scenes.Find<Camera>() == null)
            AddCamera();
        return true;
    }

    /// <summary>Adds a camera that shows 1920 x 1080 pixels of sprites at a hundred to a unit, around the origin.</summary>
    public static Camera AddCamera()
    {
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.OrthographicSize = 5.4f;
        camera.Background = new Color32(0xFB, 0xE9, 0xCD, 255);
        return camera;
    }

    static void Search()
    {
        var engine = typeof(Drawables).Assembly;
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            if (!_searched.Add(assembly))
                continue;
            if (assembly != engine && !assembly.GetReferencedAssemblies().Any(r => r.Name == engine.GetName().Name))
                continue;
            foreach (var type in assembly.GetTypes())
                foreach (var method in type.GetMethods(OwnStaticMethods))
                    foreach (var mark in method.GetCustomAttributes<DrawnAsAttribute>())
                        _scenes[mark.Name] = Prepare(method);
        }
    }

    static Action<string> Prepare(MethodInfo scene)
    {
        if (scene.GetParameters().Length > 0)
            return scene.CreateDelegate<Action<string>>();
        var build = scene.CreateDelegate<Action>();
        return _ => build();
    }
}
