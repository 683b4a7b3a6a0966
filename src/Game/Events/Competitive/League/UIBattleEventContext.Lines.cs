using System.Threading;
using Engine;
using Game.Level;
using SVCore;
using Varnholt.Tools;

namespace Game.Events;

// The lines of the rating. While the player travels, the list has two lines of his: the old one closes behind him, the new one
// opens where he arrives.
public sealed partial class UIBattleEventContext
{
    const float CollapseSpeed = 4;          // 1/s; the old line is closed after about a second and a half
    const float PopScale = 0.95f, PopSeconds = 0.2f;
    const double TravelDelay = 0.5, PositionSignalPeriod = 0.075, RewardDelay = 1, ShortListSeconds = 2;

    readonly SoundInstanceGroup _sounds = new();
    SoundInstance? _travelSound;
    SoundParameterHandle? _travelSoundStop;
    int _oldPlayerIndex = -1;
    double? _collapseStart;
    RatingElement? _newPlayerElement, _oldPlayerElement;
    Vector3? _belowFieldHome;

    bool IsPlayerPinned => _showPlayerAboveRange.Value || _showPlayerBelowRange.Value;

    protected override void OnDestroy()
    {
        _sounds.Dispose();
        (_travelSound, _travelSoundStop) = (null, null);
        base.OnDestroy();
    }

    void ResetLines()
    {
        (_oldPlayerIndex, _collapseStart) = (-1, null);
        (_isPlayerAnimated.Value, _showPlayerAboveRange.Value, _showPlayerBelowRange.Value) = (false, false, false);
        if (_belowField.Value is not { } below)
            return;
        Tween.Kill(below);
        below.LocalPosition = _belowFieldHome ??= below.LocalPosition;
    }

    void UpdateRatingView()
    {
        var (rating, player) = (_league.Rating, _league.PlayerIndex.Value);
        var newSlot = _oldPlayerIndex >= 0 && _oldPlayerIndex < player ? player + 1 : player;
        var oldSlot = _oldPlayerIndex < 0 ? -1 : newSlot < _oldPlayerIndex ? _oldPlayerIndex + 1 : _oldPlayerIndex;
        var count = rating.Count + (oldSlot < 0 ? 0 : 1);
        while (_rating.Count > count)
            _rating.RemoveAt(_rating.Count - 1);
        (_newPlayerElement, _oldPlayerElement) = (null, null);
        for (int slot = 0, next = 0; slot < count; slot++)
        {
            var line = slot < _rating.Count ? _rating[slot] : AddLine();
            var index = slot == oldSlot ? player : next++;
            var name = rating[index].Name;
            line.Show(rating[index], index, slot == oldSlot || slot == newSlot, _league.HasPrize(index), BackgroundOf(name));
            if (slot == oldSlot)
                _oldPlayerElement = line;
            else if (slot == newSlot)
                _newPlayerElement = line;
        }
        (_participantsCount.Value, _playerRank.Value, _playerScore.Value, _playerHasPrize.Value) = (rating.Count, player + 1, _model.Points.Value, _league.HasPrize(player));
        KeepPlayerInSight();
    }

    RatingElement AddLine()
    {
        var line = new RatingElement();
        line.PrizeClicks.Subscribe(rank => ShowPrize(rank - 1, line.PrizePosition));
        _rating.Add(line);
        return line;
    }

    Color BackgroundOf(string name) => _avatarBackgrounds.Count == 0 ? Color.White : _avatarBackgrounds[(int)((uint)StringHash.Compute(name) % (uint)_avatarBackgrounds.Count)];

    void KeepPlayerInSight()
    {
        if (!_isPlayerAnimated.Value)
            (_showPlayerAboveRange.Value, _showPlayerBelowRange.Value) = FindPlayerOutOfRange();
        var old = _oldPlayerElement == null ? 0 : _collapseStart is { } start ? Settle((float)(Time.UnscaledNow - start)) : 1;
        foreach (var line in _rating)
        {
            line.IsShown = !line.IsPlayer || !IsPlayerPinned;
            line.Expanded = line == _oldPlayerElement ? old : line == _newPlayerElement ? 1 - old : 1;
        }
    }

    /// <summary>From 1 to 0 without a swing.</summary>
    static float Settle(float seconds) => (1 + CollapseSpeed * seconds) * MathF.Exp(-CollapseSpeed * seconds);

    (bool Above, bool Below) FindPlayerOutOfRange()
    {
        int count = _rating.Count, player = _league.PlayerIndex.Value;
        if (LinesOnScreen >= count)
            return default;
        var center = LinesOnScreen / 2 + (1 - _ratingScrollPosition.Value) * (count - LinesOnScreen);   // counted in lines
        return (center > LinesOnScreen / 2 && center - player > VisibleRatingLinesAboveCenter, center < count - LinesOnScreen / 2 && player - center > VisibleRatingLinesBelowCenter);
    }

    Task AnimateProgressAsync(CancellationToken token)
    {
        var start = _model.ShownPlayerIndex.Value;
        _model.SetShownPlayerIndex(_league.PlayerIndex.Value);
        return AnimatePlayerPositionChangeAsync(start < 0 ? _league.PlayerIndex.Value : start, token);
    }

    /// <summary>From the end of the list to his place, and then to his prize.</summary>
    async Task AnimateRewardsAsync(CancellationToken token)
    {
        using (CoreHub.Input.Disable(this))
        {
            if (LinesOnScreen >= _league.Rating.Count)
            {
                _rating.ScrollTo(0, 0);
                await Wait.UnscaledSeconds(ShortListSeconds, token);
            }
            else
            {
                await AnimatePlayerPositionChangeAsync(_league.Rating.Count - 1, token);
                await Wait.UnscaledSeconds(RewardDelay, token);
            }
            await Wait.Until(static () => !IsStatesBusy, token);
            CloseOrRemoveStateFromStack<BattleEventState>();
        }
        _league.CompleteSeason();
    }

    async Task AnimatePlayerPositionChangeAsync(int start, CancellationToken token)
    {
        var final = _league.PlayerIndex.Value;
        start = Math.Min(start, _league.Rating.Count - 1);
        if (start == final)
        {
            UpdateRatingView();
            _rating.ScrollTo(final, 0);
            return;
        }
        (_oldPlayerIndex, _collapseStart) = (start, null);
        _isPlayerAnimated.Value = true;
        (_showPlayerAboveRange.Value, _showPlayerBelowRange.Value) = (false, false);
        UpdateRatingView();
        _rating.ScrollTo(start > final ? start + 1 : start, 0);
        try
        {
            await Wait.UnscaledSeconds(TravelDelay, token);
            await PopAsync(_oldPlayerElement, token);
            await TravelAsync(start, final, token);
            await PopAsync(_newPlayerElement, token);
            GetContext<GameSessionContext>().Events.OnRatingPositionFinalized.Invoke();
        }
        finally
        {
            if (!IsDestroyed)
            {
                ResetLines();
                UpdateRatingView();
            }
        }
    }

    /// <summary>The player's line leaves the list and moves on its own, while the list scrolls to where it arrives.</summary>
    async Task TravelAsync(int start, int final, CancellationToken token)
    {
        var seconds = 1.5f + 2.5f * Math.Clamp((Math.Abs(final - start) - 2) / 38f, 0, 1);
        using var travelling = CancellationTokenSource.CreateLinkedTokenSource(token);
        SignalPositionChangesAsync(travelling.Token).Forget();
        _travelSound ??= _sounds.CreateInstance(_ratingChangeSound);
        _travelSoundStop ??= _travelSound?.AddParameter("Stop");
        _travelSoundStop?.SetValue(0);
        _travelSound?.Start();
        try
        {
            if (_belowField.Value is { } line && _oldPlayerElement?.Content is { } from)
            {
                var (begin, end) = (BottomOf(from), EstimateLinePosition(final));
                line.Position = begin;
                line.MoveTo(end, seconds).SetEase(Ease.OutSine).SetUnscaled();
            }
            _showPlayerBelowRange.Value = true;
            _collapseStart = Time.UnscaledNow;
            _rating.ScrollTo(final > start ? final + 1 : final, seconds, EaseType.EaseInOutSine);
            await Wait.UnscaledSeconds(seconds, token);
            _showPlayerBelowRange.Value = false;
        }
        finally
        {
            travelling.Cancel();
            _travelSoundStop?.SetValue(1);   // it runs out by itself
        }
    }

    static async Task PopAsync(RatingElement? line, CancellationToken token)
    {
        if (line?.Content is { } content)
        {
            Tween.Kill(content, complete: true);
            content.ScaleTo(PopScale, PopSeconds).SetEase(Ease.OutSine).SetLoops(2, LoopKind.BackAndForth).SetUnscaled();
        }
        await Wait.UnscaledSeconds(2 * PopSeconds, token);
    }

    async Task SignalPositionChangesAsync(CancellationToken token)
    {
        var events = GetContext<GameSessionContext>().Events;
        while (true)
        {
            events.OnRatingPositionChanged.Invoke();
            await Wait.UnscaledSeconds(PositionSignalPeriod, token);
        }
    }

    /// <summary>Where the moving line has to be to lie over a line of the list, once that has scrolled there.</summary>
    Vector3 EstimateLinePosition(int index)
    {
        if (_aboveField.Value is not { } above || _belowField.Value is not { } below)
            return default;
        var count = _participantsCount.Value;
        var (top, bottom) = (above.ToWorldPoint(new(0, -LineHeight * (index + 1), 0)), BelowHome(below, LineHeight * (count - 1 - index)));
        return index < LinesOnScreen / 2 || LinesOnScreen > count ? top
            : index > count - LinesOnScreen / 2 ? bottom
            : (above.ToWorldPoint(new(0, -LineHeight, 0)) + BelowHome(below, 0)) / 2;
    }

    /// <summary>It may be on its way.</summary>
    Vector3 BelowHome(Transform below, float height) => below.Parent!.ToWorldPoint((_belowFieldHome ?? below.LocalPosition) + new Vector3(0, height, 0));

    static Vector3 BottomOf(Transform line) => line is RectTransform area ? area.ToWorldPoint(new(0, area.Rect.Min.Y, 0)) : line.Position;
}
