using Engine;
using Game.Level;

namespace Game.Ui;

/// <summary>No lesson keeps the player from tapping this object.</summary>
public sealed class NonBlockableRaycasts : Behaviour
{
    protected override void OnEnable() => InputLockFilter.AddAlwaysAllowed(SceneObject);
}
