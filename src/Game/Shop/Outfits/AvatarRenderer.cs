using System.IO;
using System.Reactive;
using System.Threading;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Models;
using Game.World;

namespace Game.Shop;

/// <summary>Takes pictures of the staff in what they wear, in a studio that no other camera sees.</summary>
public sealed class AvatarRenderer : Behaviour
{
    public int TextureSize = 512;

    public Camera Camera = null!;

    public CharacterUI[] Characters = [];

    readonly CancellationTokenSource _cancellation = new();
    readonly Dictionary<AgentType, AgentUIAnimator> _animators = [];
    readonly List<IDisposable> _subscriptions = [];
    TaskCompletionSource _allLoaded = new();
    OutfitModel _outfits = null!;
    RenderTexture? _target;
    Sprite? _avatar;

    public void Initialize(OutfitModel outfits)
    {
        _outfits = outfits;
        _target = new(TextureSize, TextureSize);
        Camera.TargetTexture = _target;
        Camera.Enabled = false;
        foreach (var character in Characters)
            Prepare(character).Forget();
    }

    async Task Prepare(CharacterUI character)
    {
        var animator = await character.LoadAsync(_cancellation.Token);
        await Wait.NextFrame(_cancellation.Token);
        _subscriptions.Add(_outfits.ObserveOutfitChanges(character.Type).StartWith(Unit.Default)
            .Subscribe(_ => animator.Equip(_outfits, character.Type)));
        _animators[character.Type] = animator;
        animator.SceneObject.SetActive(false);
        if (_animators.Count == Characters.Length)
            _allLoaded.TrySetResult();
    }

    public async Task RenderAsync(AgentType character)
    {
        await _allLoaded.Task.WaitAsync(_cancellation.Token);
        if (!_animators.TryGetValue(character, out var animator))
            return;
        animator.Do(AgentUIAnimator.ActionEnum.Idle);
        for (var frame = 0; frame < 2 || !animator.IsDressed; frame++)
        {
            ShowOnly(character);   // each time: another picture may be taken meanwhile
            await Wait.NextFrame(_cancellation.Token);
        }
        ShowOnly(character);
        Camera.Render();
        ShowOnly(null);
        _avatar = null;
    }

    /// <summary>Takes a picture and writes it into a file.</summary>
    /// <returns>The file.</returns>
    public async Task<string> ExportAsync(AgentType character, string folder)
    {
        await RenderAsync(character);
        var file = Path.Combine(folder, $"{(ulong)Guid.NewGuid().GetHashCode()}.png");
        Directory.CreateDirectory(folder);
        await File.WriteAllBytesAsync(file, _target!.EncodePng(), _cancellation.Token);
        return file;
    }

    void ShowOnly(AgentType? character)
    {
        foreach (var (type, animator) in _animators)
            animator.SceneObject.SetActive(type == character);
    }

    /// <summary>The latest picture.</summary>
    public Sprite GetAvatar() => _avatar ??= _target!.ReadSprite();

    protected override void OnDestroy()
    {
        _cancellation.Cancel();
        _cancellation.Dispose();
        foreach (var subscription in _subscriptions)
            subscription.Dispose();
        foreach (var character in Characters)
            character.Unload();
        _target?.Dispose();
    }
}
