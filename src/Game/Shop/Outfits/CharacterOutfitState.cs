using Engine;
using SVCore;

namespace Game.Shop;

/// <summary>The player dresses his staff.</summary>
public sealed class CharacterOutfitState : BaseState
{
    [InjectMark] readonly AvatarRendererContext _portrait = null!;

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UICharacterOutfitContext>();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        Activate<UICharacterOutfitContext>();
    }

    protected override void OnDeactivate()
    {
        _portrait.RenderAsync().Forget();
        Deactivate<UICharacterOutfitContext>();
        base.OnDeactivate();
    }
}
