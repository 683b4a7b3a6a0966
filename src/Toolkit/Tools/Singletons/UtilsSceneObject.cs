using Engine;

namespace Varnholt.Tools;

/// <summary>Makes the two roots under which the program keeps objects that belong to no scene content.</summary>
public static class UtilsSceneObject
{
    static SceneObject? _rootObject;
    static SceneObject? _rootTempObject;

    /// <summary>Makes an object that survives the change of scenes.</summary>
    public static SceneObject GetPermanent(string name)
    {
        if (!_rootObject.IsAlive())
        {
            _rootObject = new SceneObject("Utils");
            _rootObject.KeepAcrossScenes();
        }
        return new SceneObject(name, _rootObject.Transform);
    }

    /// <summary>Makes an object that goes with the scene.</summary>
    public static SceneObject GetTemp(string name)
    {
        if (!_rootTempObject.IsAlive())
            _rootTempObject = new SceneObject("Utils[TEMP]");
        return new SceneObject(name, _rootTempObject.Transform);
    }
}
