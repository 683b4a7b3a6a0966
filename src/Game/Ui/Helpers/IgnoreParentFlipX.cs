using Engine;

namespace Game.Ui;

/// <summary>Keeps an object readable whose parent is mirrored. Looks once, at the start.</summary>
public sealed class IgnoreParentFlipX : Behaviour
{
    protected override void OnStart()
    {
        if (Transform.Parent is { WorldScale.X: < 0 })
            Transform.LocalScale *= new Vector3(-1, 1, 1);
    }
}
