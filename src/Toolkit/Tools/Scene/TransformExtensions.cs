using Engine;

namespace Varnholt.Tools;

/// <summary>Works on the direct children of a transform.</summary>
public static class TransformExtensions
{
    public static Transform[] GetAllChildren(this Transform transform)
    {
        var children = new Transform[transform.ChildCount];
        for (int i = 0; i < children.Length; i++)
            children[i] = transform.GetChild(i);
        return children;
    }

    /// <summary>The children one by one; they may come and go meanwhile.</summary>
    public static IEnumerable<Transform> GetAllChildrenEnumerable(this Transform transform)
    {
        for (int i = 0; i < transform.ChildCount; i++)
            yield return transform.GetChild(i);
    }

    /// <summary>Destroys the children at the end of the frame, from the last on. The first ones can be spared.</summary>
    public static void DestroyAllChildren(this Transform transform, int skipFirstN = 0)
    {
        for (int i = transform.ChildCount - 1; i >= skipFirstN; i--)
            transform.GetChild(i).SceneObject.Destroy();
    }

    /// <summary>Destroys the children at once, from the last on. The first ones can be spared.</summary>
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
