using Engine;

namespace SVCore;

/// <summary>Marks an object that only helps those who edit a template. It is gone before the game can show it.</summary>
public sealed class EditTimeComponent : Behaviour
{
    protected override void OnWake() => SceneObject.DestroyNow();
}
