using Engine;

namespace Game.World;

/// <summary>Lends copies of a whole object, for those who need none of its components.</summary>
public sealed class ObjectBasketPool(Transform root, SceneObject template, int initialCount = 0, int maximum = int.MaxValue) : IDisposable
{
    readonly TemplatePool<Transform> _pool = new(root, template.Transform, initialCount, maximum);

    public SceneObject Get(Vector3 position, bool activate, Transform? parent = null) =>
        _pool.Take(position, template.Transform.Rotation, activate, parent).SceneObject;

    public void Release(SceneObject? item) => _pool.Return(item?.Transform);

    public void Dispose() => _pool.Dispose();
}
