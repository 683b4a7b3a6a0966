using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Shows its object depending on whether there is a picture of the bound name.</summary>
public class VisibilityAtlasBinding : BaseBinding<StringProperty>
{
    public SpriteAtlas[] Atlases = [];

    /// <summary>Whether the object is shown when there is such a picture; otherwise it is shown when there is none.</summary>
    public bool OnSpriteExist;

    protected override void OnValueUpdated(bool instant) =>
        SceneObject.SetActive(Atlases.FindSprite(TypedProperty?.Value) != null == OnSpriteExist);
}
