using System.Linq;
using System.Threading;
using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.Progression;

/// <summary>Rewards that lie open in rows over the screen. A reward that the player has seen before flies in from there.</summary>
public sealed class UIOverlayRewardContext : UITappedRewardContext
{
    const float FirstDelay = 0.2f, LongestStep = 0.09f, LongestStagger = 1, PopSeconds = 0.3f;
    const float CrouchSeconds = 0.25f, StretchSeconds = 0.05f, FlightSeconds = 0.6f, BounceSeconds = 0.1f;
    const float Lift = 0.3f;   // of the height of all rows

    /// <summary>The distance between neighbours and between rows, as a part of the screen.</summary>
    public Vector2 ViewportDistance = new(0.15f, 0.25f);
    public int RewardsPerLine = 6;

    /// <summary>The middle of all rewards.</summary>
    public RectTransform TargetPoint = null!;

    [GameHotkey(InputActionType.NavBack)]
    public void NotifyClick() => InvokeClick();

    /// <summary>
    /// How far from the middle a reward lies, counted in distances: x to the right, y down. The last row never holds a single reward.
    /// </summary>
    public static Vector2 GetPlace(int index, int total, int perLine)
    {
        if (total < 2)
            return Vector2.Zero;
        var columns = Math.Max(1, total % perLine == 1 ? perLine - 1 : perLine);
        var rows = (total + columns - 1) / columns;
        var row = index / columns;
        var inRow = Math.Min(columns, total - row * columns);
        return new(index % columns - (inRow - 1) / 2f, row - (rows - 1) / 2f - (rows - 1) * Lift);
    }

    protected override Vector3 GetTargetPosition(int index, int total)
    {
        var screen = (RectTransform)TargetPoint.Parent!;
        var place = GetPlace(index, total, RewardsPerLine) * ViewportDistance * screen.Rect.Size;
        return screen.ToWorldPoint(TargetPoint.LocalPosition + new Vector3(place.X, -place.Y, 0));
    }

    protected override async Task PlayRevealAnimationAsync(CancellationToken token)
    {
        try
        {
            await Wait.NextFrame(token);
            ConfigureTexts();
            Rewards.Clear();
            foreach (var entry in Data.Entries)
                AddReward(entry, showsText: false).View.LocalScale = Vector3.Zero;
            TargetPoint.RebuildNearestLayout();
            await Wait.NextFrame(token);
            SetUiVisible(true);
            await AnimateRewardsAppearAsync(token);
            await WaitForClickAsync(token);
            SetUiVisible(false);
            await CollectAsync(token);
        }
        finally
        {
            SetUiVisible(false);
        }
    }

    async Task AnimateRewardsAppearAsync(CancellationToken token)
    {
        Data.RaiseAppearStarted();
        try
        {
            var first = Data.Entries[0].Placement == null ? FirstDelay : 0;
            var step = Rewards.Count > 1 ? Math.Min(LongestStagger / (Rewards.Count - 1), LongestStep) : LongestStep;
            await Task.WhenAll(Enumerable.Range(0, Rewards.Count).Select(i => AppearAsync(i, first + step * i, token)));
        }
        finally
        {
            Data.RaiseAppearFinished();
        }
    }

    async Task AppearAsync(int index, float delay, CancellationToken token)
    {
        if (delay > 0)
            await Wait.UnscaledSeconds(delay, token);
        var goal = GetTargetPosition(index, Rewards.Count);
        if (Data.Entries[index].Placement is { } from)
            await AnimateAppearFlightAsync(Rewards[index], from, goal, token);
        else
            await AnimateAppearInPlaceAsync(Rewards[index], goal, token);
    }

    static async Task AnimateAppearInPlaceAsync(RewardElement reward, Vector3 position, CancellationToken token)
    {
        Tween.Kill(reward.View);
        reward.View.LocalScale = Vector3.Zero;
        reward.View.Position = position;
        reward.SetMode(true);
        reward.View.ScaleTo(1, PopSeconds).SetEase(Ease.OutBack).SetUnscaled();
        await Wait.UnscaledSeconds(PopSeconds, token);
    }

    /// <summary>Lets a reward crouch, leap, and drop onto its place.</summary>
    static async Task AnimateAppearFlightAsync(
        RewardElement reward, RewardState.EntryPlacement from, Vector3 goal, CancellationToken token)
    {
        var view = reward.View;
        Tween.Kill(view);
        view.Position = from.Position;
        view.LocalScale = new(from.Size / view.Rect.Height);
        var pivot = view.Pivot.Y;
        ApplySpringTweens(view, CrouchSeconds, StretchSeconds);
        ApplyFlightTweens(view, from.Position, goal, pivot, FlightSeconds, CrouchSeconds + StretchSeconds);
        ApplyBounceTweens(view, pivot, CrouchSeconds + StretchSeconds + FlightSeconds);
        await Wait.UnscaledSeconds(CrouchSeconds + StretchSeconds + FlightSeconds, token);
        reward.SetMode(true);
    }

    static void ApplySpringTweens(RectTransform view, float springTime, float expandTime)
    {
        var scale = view.LocalScale;
        var pivot = view.Pivot.Y;
        view.ScaleTo(scale * new Vector3(1.15f, 0.85f, 1), springTime).SetEase(Ease.OutQuad).SetUnscaled();
        view.ScaleTo(scale * new Vector3(0.8f, 1.2f, 1), expandTime).SetEase(Ease.Linear).SetDelay(springTime).SetUnscaled();
        PivotTo(view, pivot + 0.15f, springTime).SetEase(Ease.OutQuad);
        PivotTo(view, pivot - 0.3f, expandTime).SetDelay(springTime);
    }

    static void ApplyFlightTweens(RectTransform view, Vector3 from, Vector3 to, float pivot, float flightTime, float delay)
    {
        var up = new Vector3(0, Vector3.Distance(from, to), 0);
        PivotTo(view, pivot, flightTime).SetDelay(delay);
        view.ScaleTo(1, flightTime).SetEase(Ease.InSine).SetDelay(delay).SetUnscaled();
        view.MoveAlong(flightTime, new CurvePiece(to, from + up * 0.8f, to + up * 2)).SetEase(Ease.Linear).SetDelay(delay).SetUnscaled();
    }

    static void ApplyBounceTweens(RectTransform view, float pivot, float delay)
    {
        view.ScaleTo(new Vector3(1.15f, 0.8f, 1), BounceSeconds)
            .SetEase(Ease.Linear).SetLoops(2, LoopKind.BackAndForth).SetDelay(delay).SetUnscaled();
        PivotTo(view, pivot + 0.18f, BounceSeconds).SetLoops(2, LoopKind.BackAndForth).SetDelay(delay);
    }

    static Tween PivotTo(RectTransform view, float height, float seconds) =>
        Tween.Float(() => view.Pivot.Y, value => view.Pivot = view.Pivot with { Y = value }, height, seconds)
            .SetEase(Ease.Linear).SetTarget(view).SetUnscaled();
}
