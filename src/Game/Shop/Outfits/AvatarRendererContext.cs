using System.Reactive;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Models;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Shop;

/// <summary>
/// Takes the player's picture, which shows the waiter or the administrator, whomever he has chosen, as they are dressed. After a change a
/// new one is taken when somebody asks for it.
/// </summary>
public sealed class AvatarRendererContext : BaseDataContext
{
    [InjectMark] readonly OutfitModel _outfits = null!;
    [InjectMark] readonly PlayerModel _player = null!;

    public AvatarRenderer RendererTemplate = null!;

    readonly ReactiveValue<Sprite?> _avatar = new();
    AvatarRenderer? _renderer;
    bool _isDirty = true;

    /// <summary>The latest picture; none before the first one is taken.</summary>
    public IReadOnlyReactiveValue<Sprite?> Avatar => _avatar;

    /// <summary>The studio in which pictures are taken. None before the player has come to the main menu.</summary>
    public AvatarRenderer? Renderer => _renderer;

    public async Task RenderAsync()
    {
        // A game that draws nothing has nothing to photograph.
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
