using Engine;

namespace Game.Ui;

/// <summary>The object only helps whoever builds the scene.</summary>
public sealed class DisableInPlayMode : Behaviour
{
    protected override void OnStart() => SceneObject.SetActive(false);
}
