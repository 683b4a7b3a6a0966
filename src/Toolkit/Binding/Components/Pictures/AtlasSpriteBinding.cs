using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Shows the picture whose name the property says.</summary>
[Requires(typeof(Image))]
public class AtlasSpriteBinding : BaseBinding
{
    public SpriteAtlas[] Atlases = [];

    /// <summary>Shown when there is no such picture.</summary>
    public Sprite? Default;

    protected override void OnValueUpdated(bool instant) => Get<Image>()!.Sprite = Atlases.FindSprite(Property!.ToString()) ?? Default;
}
