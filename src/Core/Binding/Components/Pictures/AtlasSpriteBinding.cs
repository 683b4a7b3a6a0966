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

    Image _image = null!;

    protected override void OnWake()
    {
        _image = Get<Image>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant) => _image.Sprite = Atlases.FindSprite(Property!.ToString()) ?? Default;
}
