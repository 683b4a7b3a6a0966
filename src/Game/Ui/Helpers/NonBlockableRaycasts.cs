using Engine;
using Game.Level;

namespace Game.Ui;

/// <summary>Lets the player tap this object whatever a lesson has locked.</summary>
public sealed class NonBlockableRaycasts : Behaviour
{
    protected override void OnEnable() => InputLockFilter.AddAlwaysAllowed(SceneObject);
}
