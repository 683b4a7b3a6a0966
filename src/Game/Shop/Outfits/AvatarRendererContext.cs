using System.Reactive;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Models;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Shop;

/// <summary>The player's picture: whom he has chosen of the staff, as he is dressed. Taken anew only when somebody asks and something has changed.</summary>
public sealed class AvatarRendererContext : BaseDataContext
{
    public AvatarRenderer RendererTemplate = null!;

    [InjectMark] readonly PlayerModel _player = null!;
    [InjectMark] readonly OutfitModel _outfits = null!;
    readonly ReactiveValue<Sprite?> _avatar = new();
    AvatarRenderer? _renderer;
    bool _isDirty = true;

    /// <summary>None before the first picture is taken.</summary>
    public IReadOnlyReactiveValue<Sprite?> Avatar => _avatar;

    /// <summary>None while nobody is in the main menu.</summary>
    public AvatarRenderer? Renderer => _renderer;

    public async Task RenderAsync()
    {
        // Where nobody looks there is nothing to photograph.
        if (!_isDirty || !Graphics.IsDrawing || _renderer is not { } renderer)
            return;
        _isDirty = false;   // what changes from now on is for the next picture
        await renderer.RenderAsync(_player.Character.Value);
        _avatar.Value = renderer.GetAvatar();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _renderer = RendererTemplate.SceneObject.Copy(Transform).Get<AvatarRenderer>()!;
        _renderer.Initialize(_outfits);
        _isDirty = true;
        _player.Character.Skip(1).Select(static _ => Unit.Default)
            .Merge(_outfits.ObserveOutfitChanges(AgentType.Admin)).Merge(_outfits.ObserveOutfitChanges(AgentType.Waiter))
            .Subscribe(_ => _isDirty = true).AddTo(OnDeactivateDisposables);
    }

    protected override void OnDeactivate()
    {
        if (_renderer.IsAlive())
            _renderer!.SceneObject.Destroy();
        _renderer = null;
        base.OnDeactivate();
    }
}
