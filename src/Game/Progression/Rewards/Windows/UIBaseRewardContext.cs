using System.Linq;
using System.Threading;
using Binding;
using Engine;
using Game.Level;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools;

namespace Game.Progression;

/// <summary>
/// A window of the <see cref="RewardState"/>: it shows what the player has got, and lets that fly to where it belongs. It also
/// moves while the game stands still.
/// </summary>
public abstract class UIBaseRewardContext : BaseUIContext
{
    [InjectMark] readonly BurstParticlesController _bursts = null!;
    [InjectMark] readonly GameSessionContext _session = null!;

    const float LongestStep = 0.3f, LongestTransfer = 1.5f;   // seconds between the first and the last that leave
    const float ShrinkSeconds = 0.3f, SparkleDelay = 0.15f, SparkleSeconds = 2;
    const float GatherSeconds = 0.35f, SwingDelay = GatherSeconds * 0.75f, SwingSeconds = 0.5f;

    protected readonly ListProperty<RewardElement> Rewards = new();

    /// <summary>The sparkle that a currency leaves behind when it flies off.</summary>
    public SceneObject? SparkleEffectTemplate;

    UIMainMenuPlayButtonContext? _playButton;
    bool _leadsToWindow;   // prizes leave, and then another window comes back, such as the shop

    /// <summary>A reward as the player sees it.</summary>
    public sealed class RewardElement : BaseListElementData
    {
        readonly SpriteProperty _icon = new();
        readonly StringProperty _amount = new("");
        readonly BoolProperty _showFull = new(), _isGolden = new();

        public RewardElement() { }

        public RewardElement(Sprite? icon, string amount, bool isGolden)
        {
            _icon.Value = icon;
            _amount.Value = amount;
            _isGolden.Value = isGolden;
        }

        /// <summary>The view of the reward, which the window moves.</summary>
        public RectTransform View => (RectTransform)LinkedSceneObject!.Transform;

        /// <param name="full">The reward has its light and its amount, which it shows while it stands still.</param>
        public RewardElement SetMode(bool full)
        {
            _showFull.Value = full;
            return this;
        }
    }

    /// <summary>True while prizes fly and another window is to come back: what lies behind stays dark and deaf until then.</summary>
    public override bool UnderlayShadow => _leadsToWindow;

    protected RewardState.RewardData Data { get; private set; } = RewardState.RewardData.Empty;

    /// <summary>Where the window shows a reward, in the space of the interface.</summary>
    protected abstract Vector3 GetTargetPosition(int index, int total);

    /// <summary>Plays everything from the first reward until the player goes back.</summary>
    protected abstract Task PlayRevealAnimationAsync(CancellationToken token);

    protected override void OnActivate()
    {
        base.OnActivate();
        Data = GetState<RewardState>().GetData();
        _leadsToWindow = false;
        _playButton = Contains<UIMainMenuPlayButtonContext>() ? GetContext<UIMainMenuPlayButtonContext>() : null;
        PlayAsync(GetOnDeactivateCancellationToken()).Forget();
    }

    async Task PlayAsync(CancellationToken token)
    {
        await Wait.Update(token);
        if (Data.Entries.Count > 0 || Data.Source.IsChestSource())
            await PlayRevealAnimationAsync(token);
        else
            await LeaveAsync(token);
    }

    /// <summary>Leads back to what the player was doing, as soon as the window may close.</summary>
    static async Task LeaveAsync(CancellationToken token)
    {
        await Wait.While(static () => IsStatesBusy, token);
        GoBack();
    }

    /// <param name="showsText">An entry's own words take the place of the amount.</param>
    protected RewardElement AddReward(RewardState.Entry entry, bool showsText = true)
    {
        var text = showsText ? entry.Text : null;
        var element = new RewardElement(entry.Reward.Icon, text ?? entry.Reward.AmountText, Data.Source == RewardSource.Golden);
        Rewards.Add(element);
        return element.SetMode(false);
    }

    /// <summary>Lets all rewards fly to where they belong, and leads the player back. With one more tap he is back at once.</summary>
    protected async Task CollectAsync(CancellationToken token)
    {
        _leadsToWindow = CoreHub.States.Former is { StateType: StateType.Common };
        var arrival = AnimateRewardsTransferAsync(token);
        arrival.Forget();
        await Task.WhenAny(arrival, CoreHub.Input.WaitForClickAsync(token));
        await LeaveAsync(token);
    }

    /// <summary>Lets rewards leave the window one after the other. Ends when the last has arrived.</summary>
    Task AnimateRewardsTransferAsync(CancellationToken token)
    {
        _session.RestaurantSounds?.Play(RestaurantSoundCue.CoinsIncome);
        var count = Rewards.Count;
        var step = count > 1 ? Math.Min(LongestTransfer / (count - 1), LongestStep) : 0;
        return Task.WhenAll(Enumerable.Range(0, count).Select(i => TransferAsync(i, step * i, token)));
    }

    async Task TransferAsync(int index, float delay, CancellationToken token)
    {
        var flight = Data.Entries[index].Particles;
        if (flight != null)
            flight.FlyingOptions = flight.FlyingOptions with { SourceViewportPosition = GetTargetPosition(index, Rewards.Count) };
        if (delay > 0)
            await Wait.UnscaledSeconds(delay, token);
        var element = Rewards[index].SetMode(false);
        Tween.Kill(element.View);
        await (flight != null ? AnimateParticlesTransferAsync(element, flight, token) : AnimateIconTransferAsync(element, token));
    }

    async Task AnimateParticlesTransferAsync(RewardElement element, ParticleLaunchOperation flight, CancellationToken token)
    {
        element.View.ScaleTo(0, ShrinkSeconds).SetEase(Ease.InBack).SetUnscaled();
        await Wait.UnscaledSeconds(SparkleDelay, token);
        PlaySparkleEffect(element.View);
        await _bursts.LaunchOperationBurstAsync(flight);
        token.ThrowIfCancellationRequested();
    }

    /// <summary>Lets a reward fly to the button that starts the next level. Without that button it only shrinks.</summary>
    async Task AnimateIconTransferAsync(RewardElement element, CancellationToken token)
    {
        var view = element.View;
        var seconds = ShrinkSeconds;
        if (_playButton.IsAlive() && _playButton.GetPosition() is { } goal)
        {
            seconds = SwingDelay + SwingSeconds;
            SwingTo(view, goal);
        }
        else
            view.ScaleTo(0, ShrinkSeconds).SetEase(Ease.InBack).SetUnscaled();
        using (token.Register(() => Tween.Kill(view)))
            await Wait.UnscaledSeconds(seconds, token);
        if (!_playButton.IsAlive())
            return;
        CoreHub.Events.OnUIParticleArrived.Invoke();
        _playButton.PlayCollectEffect();
    }

    /// <summary>Lets a reward gather its strength, rise, and swing across to its goal.</summary>
    static void SwingTo(RectTransform view, Vector3 goal)
    {
        view.ScaleTo(0.8f, GatherSeconds).SetEase(Ease.InBack, 7).SetUnscaled();
        view.ScaleTo(0.6f, SwingDelay + SwingSeconds - GatherSeconds).SetDelay(GatherSeconds).SetEase(Ease.OutSine).SetUnscaled()
            .OnComplete(() => view.SceneObject.SetActive(false));
        var start = view.Position;
        var middle = (start + goal) / 2;
        var path = new CurvePiece(goal, start with { Y = middle.Y }, start with { X = middle.X, Y = goal.Y });
        view.MoveAlong(SwingSeconds, path).SetDelay(SwingDelay).SetEase(Ease.InSine).SetUnscaled();
    }

    void PlaySparkleEffect(Transform place)
    {
        if (SparkleEffectTemplate.Spawn(Transform, activated: true) is not { } sparkle)
            return;
        sparkle.Transform.Position = place.Position;
        DestroyLater(sparkle).Forget();
    }

    static async Task DestroyLater(SceneObject effect)
    {
        await Wait.UnscaledSeconds(SparkleSeconds);
        if (effect.IsAlive())
            effect.Destroy();
    }
}
