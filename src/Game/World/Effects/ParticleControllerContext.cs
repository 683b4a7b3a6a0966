using Engine;
using Game.Config;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Lets what guests give rise from them and fly to the display that counts it. Whoever launches something counts it when it
/// has landed.
/// </summary>
public sealed class ParticleControllerContext : BaseDataContext
{
    internal const float RiseSeconds = 0.8f, FlySeconds = 0.4f, RiseAloneSeconds = 1.2f;
    const float PopSeconds = 0.3f, SmallSize = 0.4f;   // of what comes out of somebody

    [Authored] string _floatingTextGroup = "HUD";
    [Authored] string _floatingRewardGroup = "reward";
    [Authored] RewardHint? _rewardTemplate = null;

    readonly Dictionary<Contexts.ParticleTarget, List<ParticleTargetData>> _targets = [];

    /// <summary>The one that was registered last is aimed at.</summary>
    public void RegisterTarget(Contexts.ParticleTarget kind, ParticleTargetData data)
    {
        if (!_targets.TryGetValue(kind, out var targets))
            _targets[kind] = targets = [];
        targets.Remove(data);
        targets.Add(data);
    }

    public void UnregisterTarget(ParticleTargetData data)
    {
        foreach (var targets in _targets.Values)
            targets.RemoveAll(known => known == data || !known.Target.IsAlive());
    }

    public ParticleTargetData? GetTarget(Contexts.ParticleTarget kind) => _targets.TryGetValue(kind, out var targets) && targets.Count > 0 ? targets[^1] : null;

    /// <inheritdoc cref="Launch(Contexts.ParticleTarget, Vector3, Vector3, string, Action, string)"/>
    public FloatingHint? Launch(Contexts.ParticleTarget kind, Vector3 worldPosition, string text, Action? onDone = null, string? customKey = null) =>
        Launch(kind, worldPosition, new(0, 0.25f, 0), text, onDone, customKey);

    /// <param name="flyUpOffset">How far it rises before it flies, in the world.</param>
    /// <param name="onDone">Called once, also when there is nothing to see.</param>
    /// <param name="customKey">The kind of hint, if it is not that of all others.</param>
    public FloatingHint? Launch(Contexts.ParticleTarget kind, Vector3 worldPosition, Vector3 flyUpOffset, string text, Action? onDone = null, string? customKey = null)
    {
        var target = GetTarget(kind);
        if (CoreHub.FloatingHintManager.AddWorld(text, worldPosition, string.IsNullOrEmpty(customKey) ? _floatingTextGroup : customKey) is not { } hint)
        {
            onDone?.Invoke();
            return null;
        }
        hint.OnComplete += landed =>
        {
            Tween.Kill(landed.Transform);
            if (target is { IsActive: true })
                target.PlayCommonParticles();
            onDone?.Invoke();
        };
        Fly(hint, target, flyUpOffset);
        return hint;
    }

    /// <summary>What a guest pays flies to the counter of the level.</summary>
    /// <param name="isModified">A boost has raised it, and it looks like that.</param>
    public void LaunchBucks(Vector3 worldPosition, int amount, bool isModified, Action onDone) => Launch(Contexts.ParticleTarget.Coins, worldPosition,
        StringTools.IntToString(amount), onDone, CoreHub.ContextManager.Get<DatabasesContext>().GetBucksFloatingParticleData(isModified).PoolKey);

    /// <summary>A like or a smile of a guest.</summary>
    public void LaunchReward(Contexts.ParticleTarget target, FloatingParticleKind kind, Vector3 worldPosition, Vector3 flyUpOffset, Action onDone) =>
        Launch(target, worldPosition, flyUpOffset, "", onDone, CoreHub.ContextManager.Get<DatabasesContext>().GetFloatingParticleData(kind).PoolKey);

    static void Fly(FloatingHint hint, ParticleTargetData? target, Vector3 flyUpOffset)
    {
        var rise = hint.Transform.Position + hint.WorldToScreenVector(flyUpOffset);
        hint.SetShowTime(0);   // it stays until it lands, however short its text is
        hint.Transform.LocalScale = new(SmallSize);
        hint.Transform.ScaleTo(1, PopSeconds).SetEase(Ease.OutBack);
        if (target is not { Target: { } counter } || !counter.IsAlive())
        {
            hint.Transform.MoveTo(rise, RiseAloneSeconds).OnComplete(hint.ForceComplete);
            return;
        }
        var goal = hint.TransformToScreen(counter);
        hint.Transform.MoveTo(rise, RiseSeconds).OnComplete(() =>
        {
            (hint as ITrailedHint)?.ShowTrail();
            hint.Transform.MoveTo(goal, FlySeconds).SetEase(Ease.InSine).OnComplete(hint.ForceComplete);
        });
    }

    protected override void OnWake()
    {
        base.OnWake();
        // The hints outlive this context, which comes anew with every level.
        if (_rewardTemplate != null && CoreHub.FloatingHintManager.Get<RewardHint>(_floatingRewardGroup) == null)
            CoreHub.FloatingHintManager.Register(new() { KeyType = _floatingRewardGroup, Template = _rewardTemplate, SortingOrder = (int)SortingOrders.Overlay, Mode = FloatingAnimateModes.Custom, NewAllocationsAllowed = true });
    }

    protected override void OnDestroy()
    {
        if (CoreHub.Core.IsAlive() && CoreHub.FloatingHintManager.IsAlive())
            CoreHub.FloatingHintManager.Dispose(_floatingRewardGroup);
        base.OnDestroy();
    }

    /// <inheritdoc cref="ShowReward(Transform?, Sprite?, string)"/>
    public RewardHint? ShowReward(Transform? source, Sprite? icon, int amount) => ShowReward(source, icon, StringTools.IntToString(amount));

    /// <summary>Lets a prize pop up, and leaves it there: whoever asked for it takes it away.</summary>
    public RewardHint? ShowReward(Transform? source, Sprite? icon, string amount)
    {
        if (CoreHub.FloatingHintManager.Get<RewardHint>(_floatingRewardGroup)?.SpawnBackgrounded(float.PositiveInfinity) is not { } hint)
            return null;
        hint.SetAmount(amount).SetIcon(icon);
        if (source.IsAlive())
            hint.Transform.Position = source.Position;
        hint.LaunchAnimator(1);
        return hint;
    }
}
