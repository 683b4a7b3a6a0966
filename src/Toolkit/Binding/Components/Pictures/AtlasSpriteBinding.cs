using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Shows the picture whose name the property says.</summary>
[Requires(typeof(Image))]
public class AtlasSpriteBinding : BaseBinding
{
    public SpriteAtlas[] Atlases = [];

    /// <summary>The picture to show when there is none of that name.</summary>
    public Sprite? Default;

    protected override void OnValueUpdated(bool instant) => Get<Image>()!.Sprite = Atlases.FindSprite(Property!.ToString()) ?? Default;
}
