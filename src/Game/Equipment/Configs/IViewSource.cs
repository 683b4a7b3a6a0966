using Engine;

namespace Game.Equipment;

/// <summary>Whoever knows what a placement shows.</summary>
public interface IViewSource
{
    Task<SceneObject?> LoadViewTemplateAsync();
}
