using System.Threading;
using Engine;
using Game.Models;
using Game.Progression;
using Game.Ui;
using SVCore;
using Varnholt.Tools;

namespace Game.Events;

using TierInfo = CollectableEventsConfig.TierInfo;
using TransferMode = ItemTransferState.TransferMode;

// What the player sees when he comes back from a level: his items arrive, the bar fills, and its prizes open. Input is locked meanwhile.
public sealed partial class CollectableEventWidget
{
    const float PauseAfterwards = 0.6f, PauseBetweenTiers = 0.5f, PauseBeforeNextTier = 0.3f, LongestWaitForRewards = 1;

    IDisposable? _scheduledCheck;

    void ScheduleCheck() => _scheduledCheck ??= Schedule(ApplyPendingEventsAndTiersAsync, WindowPriority.MainMenuAddCollectableEvents);

    async Task ApplyPendingEventsAndTiersAsync()
    {
        _scheduledCheck = null;
        var token = GetOnDeactivateCancellationToken();
        var hasNews = _model.PendingPoints.Value > 0 || _model.Points.Value >= Next.ItemsNeeded;
        if (Next.IsNone || !hasNews || !await MenuPresentation.WaitForMenuAsync(token))
            return;
        const string reason = "the like hunt shows its steps";
        using (CoreHub.Input.DisableIn(static state => state is MainMenuState or ItemTransferState, this, reason))
        {
            await CheckPendingEventsAsync(token);
            await CheckPendingTiersAsync(token);
        }
        UpdateTierProps();
        await Wait.Seconds(PauseAfterwards, token);
    }

    async Task CheckPendingEventsAsync(CancellationToken token)
    {
        if (_model.PendingPoints.Value < 1 || _iconPoint.Value is not RectTransform goal)
            return;
        var items = new ItemTransferState.TransferItem(_config!.EventIcon, _model.PendingPoints.Value, goal.Position, goal.Rect.Height);
        await ItemTransferState.ShowAsync(items, TransferMode.Darken | TransferMode.Effect, token);
        CoreHub.Events.OnUIParticleArrived.Invoke();
        _model.ApplyPending();
        _eventParticleTarget.Value?.PlayCommonParticles();
        await FillBarAsync(Next, _model.Points.Value, token);
    }

    /// <summary>
    /// Fills the bars, then pays for the steps and gives their rewards in one frame, and then shows them. So a player who closes the game
    /// before has everything still before him, and one who does it later has got everything.
    /// </summary>
    async Task CheckPendingTiersAsync(CancellationToken token)
    {
        if (_config is not { } config)
            return;
        var progress = config.ComputeProgress(_model.CurrentTier.Value, _model.Points.Value);
        for (var tier = progress.FromTier + 1; tier <= progress.ToTier; tier++)
            await ReachTierAsync(config.GetTierInfo(tier), tier < progress.ToTier ? config.GetTierInfo(tier + 1) : TierInfo.None, token);
        await CoreHub.States.WaitForState<MainMenuState>(token);
        var rewards = Claim(config, progress);
        if (rewards.Count == 0)
            return;
        await ShowRewardsAsync(rewards, token);
        await AnimateNewRewardAsync(token);
        await Wait.UnscaledSeconds(PauseBeforeNextTier, token);
        await FillBarAsync(Next, _model.Points.Value, token);
    }

    /// <param name="next">The step that is reached after this one; none when it is the last.</param>
    async Task ReachTierAsync(TierInfo tier, TierInfo next, CancellationToken token)
    {
        await FillBarAsync(tier, tier.ItemsNeeded, token);
        _gameEvents.OnCollectableTierReached.Invoke();
        _tierParticleTarget.Value?.PlayCommonParticles();
        if (next.IsNone)
            return;
        if (_rewardObj.Value is { } reward)
            ChangeIcon(reward, next);
        await Wait.UnscaledSeconds(PauseBetweenTiers, token);
        ShowProgress(FormatOf(next), 0, 0);
    }

    /// <summary>Lets the prize shrink, and grow again as that of the next step.</summary>
    void ChangeIcon(Transform reward, TierInfo next)
    {
        Tween.Kill(reward);
        new Sequence()
            .Append(reward.ScaleTo(0.3f, 0.15f).SetEase(Ease.InBack))
            .AppendCall(() => _rewardIcon.Value = _config?.GetRewardIcon(next))
            .Append(reward.ScaleTo(1, 0.1f))
            .SetUnscaled().SetTarget(reward);
    }

    /// <summary>Pays for the steps and gives the player their rewards. None when the like hunt has ended meanwhile.</summary>
    List<RewardAmount.ResolvedReward> Claim(CollectableEventsConfig.EventConfig config, CollectableEventsConfig.TierProgress progress)
    {
        var rewards = new List<RewardAmount.ResolvedReward>();
        if (!_model.TryAdvance(progress))
            return rewards;
        _model.FirstRewardCollected.Value = true;
        for (var tier = progress.FromTier; tier < progress.ToTier; tier++)
        {
            _model.CollectedTiers.MarkCollected(tier);
            rewards.AddRange(config.ResolveTierRewards(config.GetTierInfo(tier + 1), _model.SavedSeasonNumber.Value));
        }
        rewards.Redeem(GenericOperationSource.CollectableEvent);
        return rewards;
    }

    async Task ShowRewardsAsync(List<RewardAmount.ResolvedReward> rewards, CancellationToken token)
    {
        var entries = RewardState.MakeEntries(rewards);
        var place = _rewardObj.Value as RectTransform;
        if (entries.Count == 1 && place != null)
            entries[0] = entries[0] with { Placement = new(place.Position, place.Rect.Height) };
        var data = MakeRewardData(entries);
        if (place != null)
            data.AppearStarted += () => HideIcon(place, entries.Count == 1 ? 0 : 0.3f);
        RewardState.Show(data);
        await Wait.NextFrame(token);
        await Wait.UnscaledSeconds(LongestWaitForRewards, token);
        await CoreHub.States.WaitWhileState<RewardState>(token);
    }

    void HideIcon(Transform reward, float seconds)
    {
        Tween.Kill(reward);
        reward.ScaleTo(0, seconds).SetEase(Ease.InBack).SetUnscaled().OnComplete(() =>
        {
            _rewardIcon.Value = null;
            reward.LocalScale = Vector3.One;
        });
    }

    RewardState.RewardData MakeRewardData(List<RewardState.Entry> entries)
    {
        var data = new RewardState.RewardData(entries, RewardSource.CollectableEvent,
            LocKeys.UI.CollectableEventRewardsTitle.Localize(), LocKeys.UI.CollectableEventRewardsDesc.Localize());
        data.AppearFinished += () => _gameEvents.OnCollectableRewardPresented.Invoke();
        return data;
    }

    /// <summary>Lets the prize of the next step fly in.</summary>
    async Task AnimateNewRewardAsync(CancellationToken token)
    {
        if (Next is not { IsNone: false } next || _config is not { } config || _rewardObj.Value is not RectTransform place)
        {
            UpdateTierProps();
            return;
        }
        var icon = config.GetRewardIcon(next);
        _rewardIcon.Value = null;
        await ItemTransferState.ShowAsync(new(icon, place.Position, place.Rect.Height), TransferMode.None, token);
        CoreHub.Events.OnUIParticleArrived.Invoke();
        CoreHub.SoundController.Play2DSound(_nextRewardLandSound);
        _rewardIcon.Value = icon;
        place.ClickPulse();
        _tierParticleTarget.Value?.PlayCommonParticles();
    }

    /// <summary>Lets the bar of a step run to where these points are.</summary>
    async Task FillBarAsync(TierInfo tier, int points, CancellationToken token)
    {
        if (tier.IsNone)
        {
            UpdateTierProps();
            return;
        }
        var goal = PhaseOf(tier, points);
        _events.FormatString = FormatOf(tier);
        var speed = goal < 1 ? ProgressNonFullBarSpeed : ProgressFullBarSpeed;
        while (_tierPhase.Value != goal)
        {
            var step = speed * Time.UnscaledDelta;
            _tierPhase.Value += Math.Clamp(goal - _tierPhase.Value, -step, step);
            _events.Value = (int)MathF.Round(_tierPhase.Value * tier.ItemsNeeded);
            await Wait.NextFrame(token);
        }
        _tierReadyToUp.Value = goal >= 1;
        _events.SetValueAndMarkDirty(Math.Min(tier.ItemsNeeded, points), instant: false);
    }

    /// <summary>Gives the player what he had earned in a like hunt that is over.</summary>
    async Task GivePrizesAsync()
    {
        var token = GetOnDeactivateCancellationToken();
        if (!await MenuPresentation.WaitForMenuAsync(token))
            return;
        var prizes = _model.TakePrizes();
        if (prizes.Count == 0)
            return;
        prizes.Redeem(GenericOperationSource.CollectableEvent);
        RewardState.Show(MakeRewardData(RewardState.MakeEntries(prizes)));
        await CoreHub.States.WaitWhileState<RewardState>(token);
    }
}
