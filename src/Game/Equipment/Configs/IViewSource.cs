using Engine;

namespace Game.Equipment;

/// <summary>Something that knows what a placement shows.</summary>
public interface IViewSource
{
    Task<SceneObject?> LoadViewTemplateAsync();
}
