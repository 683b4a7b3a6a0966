using Engine;
using SVCore;

namespace Game.Shop;

/// <summary>The player dresses his staff.</summary>
public sealed class CharacterOutfitState : WindowState<UICharacterOutfitContext>
{
    [InjectMark] readonly AvatarRendererContext _portrait = null!;

    protected override void OnDeactivate()
    {
        _portrait.RenderAsync().Forget();
        base.OnDeactivate();
    }
}
