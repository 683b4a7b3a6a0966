using Engine;

namespace Binding;

static class BindingMethods
{
    /// <summary>The target that has the method. The first target of each scene object is asked, from the place upwards.</summary>
    public static IBindingTarget? FindTarget(Transform? place, string path)
    {
        if (path == "")
            return null;
        for (; place != null; place = place.Parent)
        {
            if (place.SceneObject.Get<IBindingTarget>() is { } target && target.GetMethod(path) != null)
                return target;
        }
        return null;
    }
}
