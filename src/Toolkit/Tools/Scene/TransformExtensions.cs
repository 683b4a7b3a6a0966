using Engine;

namespace Varnholt.Tools;

/// <summary>Operations on the direct children of a transform.</summary>
public static class TransformExtensions
{
    public static Transform[] GetAllChildren(this Transform transform)
    {
        var children = new Transform[transform.ChildCount];
        for (int i = 0; i < children.Length; i++)
            children[i] = transform.GetChild(i);
        return children;
    }

    /// <summary>The same one by one; children may come and go meanwhile.</summary>
    public static IEnumerable<Transform> GetAllChildrenEnumerable(this Transform transform)
    {
        for (int i = 0; i < transform.ChildCount; i++)
            yield return transform.GetChild(i);
    }

    /// <summary>From the last child on, at the end of the frame. The first ones can be spared.</summary>
    public static void DestroyAllChildren(this Transform transform, int skipFirstN = 0)
    {
        for (int i = transform.ChildCount - 1; i >= skipFirstN; i--)
            transform.GetChild(i).SceneObject.Destroy();
    }

    /// <summary>The same at once.</summary>
    public static void DestroyAllChildrenImmediate(this Transform transform, int skipFirstN = 0)
    {
        for (int i = transform.ChildCount - 1; i >= skipFirstN; i--)
            transform.GetChild(i).SceneObject.DestroyNow();
    }

    public static void SetParentAndReset(this Transform transform, Transform? target)
    {
        transform.SetParent(target, keepWorldPlace: false);
        transform.ResetPRS();
    }
}
