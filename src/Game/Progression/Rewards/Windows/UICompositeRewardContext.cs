using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Game.Level;
using SVCore;
using Random = Engine.Random;

namespace Game.Progression;

/// <summary>A chest full of rewards: one tap opens it, the next one takes what came out.</summary>
public sealed class UICompositeRewardContext : UITappedRewardContext
{
    [InjectMark] readonly GameEvents _events = null!;

    // Seconds, and units of the interface.
    public float AppearDelay = 0.5f, RevealDelay = 1.15f, FlightDuration = 0.6f, FlightPeriod = 0.2f;
    public float SwingAmplitude = 100, SwingPeriod = 3;

    /// <summary>How large rewards are when they come out of the chest.</summary>
    public float InitialScale = 0.5f;

    /// <summary>How far rewards lie apart in the chest, and how untidily.</summary>
    public float InitialSpacing = 20;
    public Vector2 InitialPosRandom = new(10, 10);

    public ChestUIAnimator Chest = null!;

    /// <summary>Arranges the places where rewards end up.</summary>
    public RectTransform TargetLayoutBase = null!;

    readonly BoolProperty _isReadyToCollect = new();
    readonly EnumProperty<RewardSource> _rewardType = new();
    readonly CommandProperty _onChestOpen = new();
    readonly List<RectTransform> _targets = [];
    readonly CompositeDisposable _disposables = [];

    [GameHotkey(InputActionType.NavBack)]
    public void SimulateClick()
    {
        if (!IsStatesBusy)
            InvokeClick();
    }

    protected override void OnDeactivate()
    {
        _disposables.Clear();
        base.OnDeactivate();
    }

    protected override Vector3 GetTargetPosition(int index, int total) => _targets[index].Position;

    protected override async Task PlayRevealAnimationAsync(CancellationToken token)
    {
        Chest.SetType(Data.Source);
        Chest.SetVisible(false);
        ConfigureTexts();
        _isReadyToCollect.Value = false;
        _rewardType.Value = Data.Source;
        SetupRewards();
        SetUiVisible(true);
        await Wait.UnscaledSeconds(AppearDelay, token);
        Chest.SetVisible(true);
        Chest.Appear();
        await WaitForClickAsync(token);
        Chest.Open();
        _onChestOpen.Invoke();
        await Wait.UnscaledSeconds(RevealDelay, token);
        await AnimateRewardsFlightAsync(token);
        _isReadyToCollect.Value = true;
        await WaitForClickAsync(token);
        SetUiVisible(false);
        await CollectAsync(token);
    }

    void SetupRewards()
    {
        Rewards.Clear();
        foreach (var entry in Data.Entries)
            AddReward(entry);
        for (var i = 0; i < Rewards.Count; i++)
            PutIntoChest(Rewards[i], i - (Rewards.Count / 2f - 0.5f));
        for (var i = _targets.Count; i < Rewards.Count; i++)
        {
            var target = (RectTransform)new SceneObject($"Target {i}", TargetLayoutBase, typeof(RectTransform)).Transform;
            target.SizeDelta = Rewards[i].View.SizeDelta;
            _targets.Add(target);
        }
        for (var i = 0; i < _targets.Count; i++)
            _targets[i].SceneObject.SetActive(i < Rewards.Count);
    }

    /// <param name="place">Where the reward lies among the others; 0 is the middle.</param>
    void PutIntoChest(RewardElement reward, float place)
    {
        if (Chest.GetRewardEmitter() is { } emitter)
            reward.View.Position = emitter.Position;
        var x = place * InitialSpacing + Random.Range(-InitialPosRandom.X, InitialPosRandom.X);
        var y = Random.Range(-InitialPosRandom.Y, InitialPosRandom.Y);
        reward.View.AnchoredPosition += new Vector2(x, y);
        SetRewardVisible(reward, false);
    }

    void SetRewardVisible(RewardElement reward, bool visible) => reward.View.LocalScale = new(visible ? InitialScale : 0);

    /// <summary>Lets rewards fly out of the chest one after the other. Ends while the last one is still on its way.</summary>
    async Task AnimateRewardsFlightAsync(CancellationToken token)
    {
        if (Chest.CanPreviewRewards)
            foreach (var reward in Rewards)
                SetRewardVisible(reward, true);
        for (var i = 0; i < Rewards.Count; i++)
        {
            Fly(Rewards[i], _targets[i]);
            ShowFullAsync(Rewards[i], token).Forget();
            AnnounceAsync(token).Forget();
            await Wait.UnscaledSeconds(FlightPeriod, token);
        }
    }

    void Fly(RewardElement reward, RectTransform target)
    {
        var view = reward.View;
        SetRewardVisible(reward, true);
        view.ScaleTo(1, FlightDuration / 2).SetUnscaled();
        view.MoveTo(target.Position, FlightDuration).SetEase(Ease.OutBack).SetUnscaled();
        Bobbing.Begin(view, SwingAmplitude, SwingPeriod, FlightDuration);
        _disposables.Add(Disposable.Create(() => Tween.Kill(view)));
    }

    async Task ShowFullAsync(RewardElement reward, CancellationToken token)
    {
        await Wait.UnscaledSeconds(FlightDuration / 2, token);
        reward.SetMode(true);
    }

    async Task AnnounceAsync(CancellationToken token)
    {
        await Wait.UnscaledSeconds(FlightDuration / 3, token);
        _events.OnChestUnpacked.Invoke();
    }
}
