using Engine;

namespace SVCore;

/// <summary>For what only helps those who edit a template: its object is gone before the game can show it.</summary>
public sealed class EditTimeComponent : Behaviour
{
    protected override void OnWake() => SceneObject.DestroyNow();
}
