using System.Collections;
using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.Events;

// Medals are exchanged for steps when the window opens, before the player's eyes.
partial class UIBattlepassContext
{
    const float StepSeconds = 0.5f, ScrollSeconds = 1.5f;
    const float BehindEnd = 120;   // there the divider can't be seen any more

    int _shownTier;   // how far the player has seen himself come

    IEnumerator DelayedActivation(bool reset, bool scroll)
    {
        if (reset)
        {
            _shownTier = _model.CurrentTier.Value;
            UpdateRewards();
        }
        yield return null;
        yield return null;
        _contentSize.Recalculate();   // now everything has its place
        var hasProgress = _model.TryTierUp(out var progress);
        _shownTier = progress.FromTier;
        PlaceDivider(progress.FromTier);
        if (hasProgress || scroll)
            Items.ScrollTo(progress.FromTier, time: 0);
        while (ShowAnimationInProgress)
            yield return null;
        if (hasProgress)
            yield return ProcessProgression(progress);
        else if (scroll)
            ScrollToFirstReward();
        IsWindowReady = true;
    }

    void ScrollToFirstReward()
    {
        var first = GetFirstUnredeemed();
        if (first >= 0 && Items[first].OffScreenMode != Binding.OffScreenModes.OnScreen)
            Items.ScrollTo(first, ScrollSeconds);
    }

    int GetFirstUnredeemed() => Items.IndexOf(static item => item.HasReward);

    IEnumerator ProcessProgression(BattlepassConfig.TierProgress progress)
    {
        var seconds = (progress.ToTier - progress.FromTier) * StepSeconds;
        Items.ScrollTo(progress.ToTier - 1, seconds);
        CoreHub.SoundController.Play2DSound(UnlockFreeSound);
        if (_vip.Value)
            CoreHub.SoundController.Play2DSound(UnlockGoldenSound);
        yield return MoveDivider(progress.FromTier, progress.ToTier, seconds);
    }

    /// <summary>Moves the divider from step to step. Each lights up as the divider passes its middle.</summary>
    IEnumerator MoveDivider(int from, int to, float seconds)
    {
        var source = GetTargetDividerPosition(from);
        var goal = GetTargetDividerPosition(to);
        var start = Time.UnscaledNow;
        while (Time.UnscaledNow - start < seconds)
        {
            var phase = Math.Clamp(Phase.Ease((float)(Time.UnscaledNow - start) / seconds, EaseType.EaseOutBack), 0, 1);
            _dividerPosition.Value = _dividerPosition.Value with { X = source + phase * (goal - source) };
            ReachTiers(from + (int)(phase * (to - from) + 0.5f));
            yield return null;
        }
        ReachTiers(to);
        PlaceDivider(to);
    }

    void ReachTiers(int count)
    {
        while (_shownTier < count)
        {
            var item = Items[_shownTier++];
            item.UpdateStatus(_model, _shownTier);
            item.PlayUnlockFX.Invoke();
            _gameEvents.OnBattlepassTierReached.Invoke();
        }
    }

    void PlaceDivider(int tier)
    {
        _dividerPosition.Value = _dividerPosition.Value with { X = GetTargetDividerPosition(tier) };
        _dividerIsVisible.Value = _dividerPosition.Value.X <= _contentSize.Value.X;
    }

    /// <summary>Where the divider belongs when so many steps are reached, measured from the beginning of the line.</summary>
    float GetTargetDividerPosition(int tier)
    {
        if (tier >= Items.Count)
            return _contentSize.Value.X + BehindEnd;
        return Items[tier].DividerPos.Value is { } point && _divider.Value?.Parent is { } line ? line.ToLocalPoint(point.Position).X : 0;
    }

    void UpdateZones()
    {
        var divider = _dividerPosition.Value.X;
        var end = _contentSize.Value.X;
        _activeSize.Value = _activeSize.Value with { X = Math.Min(divider, end) };
        _inactiveSize.Value = _inactiveSize.Value with { X = Math.Max(0, end - divider) };
    }

    void LightGarland()
    {
        if (_divider.Value is { } divider)
            Garland.TurnOnTill(divider.Position.X);
    }
}
