namespace Engine;

/// <summary>The player's ear: sounds that have a place are heard from where this object is.</summary>
public sealed class SoundListener : Behaviour
{
    protected internal override void OnLateUpdate() => SoundSystem.ListenerPosition = SceneObject.Transform.Position;
}
