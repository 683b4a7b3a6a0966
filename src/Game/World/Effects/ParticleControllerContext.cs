using Engine;
using Game.Config;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Lets what guests give, such as money and likes, rise from them and fly to the display that counts it. Whoever launches something
/// counts it when it has landed.
/// </summary>
public sealed class ParticleControllerContext : BaseDataContext
{
    [InjectMark] readonly DatabasesContext _databases = null!;

    internal const float RiseSeconds = 0.8f;
    internal const float FlySeconds = 0.4f;
    internal const float RiseAloneSeconds = 1.2f;   // for what has no display to fly to
    const float PopSeconds = 0.3f;   // in which a hint grows to its full size
    const float SmallSize = 0.4f;    // with which a hint begins, as a part of its full size

    [Authored] string _floatingTextGroup = "HUD";
    [Authored] string _floatingRewardGroup = "reward";
    [Authored] RewardHint? _rewardTemplate = null;

    readonly Dictionary<Contexts.ParticleTarget, List<ParticleTargetData>> _targets = [];

    /// <summary>Adds a place of the display. Things fly to the one that was registered last.</summary>
    public void RegisterTarget(Contexts.ParticleTarget kind, ParticleTargetData data)
    {
        if (!_targets.TryGetValue(kind, out var targets))
        {
            targets = [];
            _targets.Add(kind, targets);
        }
        targets.Remove(data);
        targets.Add(data);
    }

    public void UnregisterTarget(ParticleTargetData data)
    {
        foreach (var targets in _targets.Values)
            targets.RemoveAll(known => known == data || !known.Target.IsAlive());
    }

    public ParticleTargetData? GetTarget(Contexts.ParticleTarget kind) =>
        _targets.TryGetValue(kind, out var targets) && targets.Count > 0 ? targets[^1] : null;

    /// <inheritdoc cref="Launch(Contexts.ParticleTarget, Vector3, Vector3, string, Action, string)"/>
    public FloatingHint? Launch(Contexts.ParticleTarget kind, Vector3 worldPosition, string text, Action? onDone = null,
        string? customKey = null) => Launch(kind, worldPosition, new(0, 0.25f, 0), text, onDone, customKey);

    /// <summary>Lets a hint rise from a place in the room and fly to the display.</summary>
    /// <param name="flyUpOffset">How far the hint rises before it flies, in units of the room.</param>
    /// <param name="onDone">Called once, also when there is nothing to see.</param>
    /// <param name="customKey">The kind of hint, if it is not the usual one.</param>
    public FloatingHint? Launch(Contexts.ParticleTarget kind, Vector3 worldPosition, Vector3 flyUpOffset, string text,
        Action? onDone = null, string? customKey = null)
    {
        var target = GetTarget(kind);
        var key = string.IsNullOrEmpty(customKey) ? _floatingTextGroup : customKey;
        if (CoreHub.FloatingHintManager.AddWorld(text, worldPosition, key) is not { } hint)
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

    /// <summary>Lets what a guest pays fly to the counter of the level.</summary>
    /// <param name="isModified">True when a boost has raised the price, which can be seen.</param>
    public void LaunchBucks(Vector3 worldPosition, int amount, bool isModified, Action onDone)
    {
        var look = _databases.GetBucksFloatingParticleData(isModified);
        Launch(Contexts.ParticleTarget.Coins, worldPosition, StringTools.IntToString(amount), onDone, look.PoolKey);
    }

    /// <summary>Lets a like or a smile of a guest fly to the display.</summary>
    public void LaunchReward(Contexts.ParticleTarget target, FloatingParticleKind kind, Vector3 worldPosition, Vector3 flyUpOffset,
        Action onDone)
    {
        var look = _databases.GetFloatingParticleData(kind);
        Launch(target, worldPosition, flyUpOffset, "", onDone, look.PoolKey);
    }

    static void Fly(FloatingHint hint, ParticleTargetData? target, Vector3 flyUpOffset)
    {
        var rise = hint.Transform.Position + hint.WorldToScreenVector(flyUpOffset);
        hint.SetShowTime(0);   // the hint stays until it lands, however short its text is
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
        if (_rewardTemplate == null || CoreHub.FloatingHintManager.Get<RewardHint>(_floatingRewardGroup) != null)
            return;
        CoreHub.FloatingHintManager.Register(new()
        {
            KeyType = _floatingRewardGroup,
            Template = _rewardTemplate,
            SortingOrder = (int)SortingOrders.Overlay,
            Mode = FloatingAnimateModes.Custom,
            NewAllocationsAllowed = true,
        });
    }

    protected override void OnDestroy()
    {
        if (CoreHub.IsGameRunning && CoreHub.FloatingHintManager.IsAlive())
            CoreHub.FloatingHintManager.Dispose(_floatingRewardGroup);
        base.OnDestroy();
    }

    /// <inheritdoc cref="ShowReward(Transform?, Sprite?, string)"/>
    public RewardHint? ShowReward(Transform? source, Sprite? icon, int amount) => ShowReward(source, icon, StringTools.IntToString(amount));

    /// <summary>Lets a prize pop up over an object. The caller takes it away again.</summary>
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
