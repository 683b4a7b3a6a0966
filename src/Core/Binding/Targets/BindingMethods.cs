using Engine;

namespace Binding;

static class BindingMethods
{
    /// <summary>The first target of each scene object is asked for the method, from the place upwards.</summary>
    public static (IBindingTarget Target, Action Method)? Find(Transform? place, string path)
    {
        if (path == "")
            return null;
        for (; place != null; place = place.Parent)
        {
            if (place.SceneObject.Get<IBindingTarget>() is { } target && target.GetMethod(path) is { } method)
                return (target, method);
        }
        return null;
    }
}
