using System.Threading;
using Engine;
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
        _travelSound = null;
        _travelSoundStop = null;
        base.OnDestroy();
    }

    void ResetLines()
    {
        _oldPlayerIndex = -1;
        _collapseStart = null;
        _isPlayerAnimated.Value = false;
        UnpinPlayer();
        if (_belowField.Value is not { } below)
            return;
        Tween.Kill(below);
        _belowFieldHome ??= below.LocalPosition;
        below.LocalPosition = _belowFieldHome.Value;
    }

    void UnpinPlayer()
    {
        _showPlayerAboveRange.Value = false;
        _showPlayerBelowRange.Value = false;
    }

    void UpdateRatingView()
    {
        var rating = _league.Rating;
        var player = _league.PlayerIndex.Value;
        // Each of the player's two lines moves down by one when the other one stands above it.
        var hasOldLine = _oldPlayerIndex >= 0;
        var newSlot = hasOldLine && _oldPlayerIndex < player ? player + 1 : player;
        var oldSlot = hasOldLine && newSlot < _oldPlayerIndex ? _oldPlayerIndex + 1 : _oldPlayerIndex;
        var count = rating.Count + (hasOldLine ? 1 : 0);
        while (_rating.Count > count)
            _rating.RemoveAt(_rating.Count - 1);
        _newPlayerElement = null;
        _oldPlayerElement = null;
        for (int slot = 0, next = 0; slot < count; slot++)
        {
            var line = slot < _rating.Count ? _rating[slot] : AddLine();
            var index = slot == oldSlot ? player : next++;
            var isPlayer = slot == oldSlot || slot == newSlot;
            line.Show(rating[index], index, isPlayer, _league.HasPrize(index), BackgroundOf(rating[index].Name));
            line.Skin = _skin.Value;
            if (slot == oldSlot)
                _oldPlayerElement = line;
            else if (slot == newSlot)
                _newPlayerElement = line;
        }
        _participantsCount.Value = rating.Count;
        _playerRank.Value = player + 1;
        _playerScore.Value = _model.Points.Value;
        _playerHasPrize.Value = _league.HasPrize(player);
        KeepPlayerInSight();
    }

    RatingElement AddLine()
    {
        var line = new RatingElement();
        line.PrizeClicks.Subscribe(rank => ShowPrize(rank - 1, line.PrizePosition));
        _rating.Add(line);
        return line;
    }

    Color BackgroundOf(string name)
    {
        var count = (uint)_avatarBackgrounds.Count;
        return count == 0 ? Color.White : _avatarBackgrounds[(int)((uint)StringHash.Compute(name) % count)];
    }

    void KeepPlayerInSight()
    {
        if (!_isPlayerAnimated.Value)
            (_showPlayerAboveRange.Value, _showPlayerBelowRange.Value) = FindPlayerOutOfRange();
        var old = OldLineHeight();
        foreach (var line in _rating)
        {
            line.IsShown = !line.IsPlayer || !IsPlayerPinned;
            line.Expanded = line == _oldPlayerElement ? old : line == _newPlayerElement ? 1 - old : 1;
        }
    }

    /// <summary>How much room the player's old line takes, from none to all. The new line has the rest.</summary>
    float OldLineHeight()
    {
        if (_oldPlayerElement == null)
            return 0;
        return _collapseStart is { } start ? Settle((float)(Time.UnscaledNow - start)) : 1;
    }

    /// <summary>Goes from 1 to 0 without a swing.</summary>
    static float Settle(float seconds) => (1 + CollapseSpeed * seconds) * MathF.Exp(-CollapseSpeed * seconds);

    (bool Above, bool Below) FindPlayerOutOfRange()
    {
        var count = _rating.Count;
        var player = _league.PlayerIndex.Value;
        if (LinesOnScreen >= count)
            return default;
        var half = LinesOnScreen / 2;
        var center = half + (1 - _ratingScrollPosition.Value) * (count - LinesOnScreen);   // counted in lines
        var isAbove = center > half && center - player > VisibleRatingLinesAboveCenter;
        var isBelow = center < count - half && player - center > VisibleRatingLinesBelowCenter;
        return (isAbove, isBelow);
    }

    Task AnimateProgressAsync(CancellationToken token)
    {
        var start = _model.ShownPlayerIndex.Value;
        _model.SetShownPlayerIndex(_league.PlayerIndex.Value);
        return AnimatePlayerPositionChangeAsync(start < 0 ? _league.PlayerIndex.Value : start, token);
    }

    /// <summary>Leads the player from the end of the list to his place, and then to his prize.</summary>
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
        _oldPlayerIndex = start;
        _collapseStart = null;
        _isPlayerAnimated.Value = true;
        UnpinPlayer();
        UpdateRatingView();
        _rating.ScrollTo(start > final ? start + 1 : start, 0);
        try
        {
            await Wait.UnscaledSeconds(TravelDelay, token);
            await PopAsync(_oldPlayerElement, token);
            await TravelAsync(start, final, token);
            await PopAsync(_newPlayerElement, token);
            _events.OnRatingPositionFinalized.Invoke();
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
                var end = EstimateLinePosition(final);   // before the line moves
                line.Position = BottomOf(from);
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
        while (true)
        {
            _events.OnRatingPositionChanged.Invoke();
            await Wait.UnscaledSeconds(PositionSignalPeriod, token);
        }
    }

    /// <summary>Where the moving line has to be to lie over a line of the list, once that has scrolled there.</summary>
    Vector3 EstimateLinePosition(int index)
    {
        if (_aboveField.Value is not { } above || _belowField.Value is not { } below)
            return default;
        var count = _participantsCount.Value;
        if (index < LinesOnScreen / 2 || LinesOnScreen > count)
            return FromTop(index);
        if (index > count - LinesOnScreen / 2)
            return FromBottom(count - 1 - index);
        return (FromTop(0) + FromBottom(0)) / 2;

        Vector3 FromTop(int lines) => above.ToWorldPoint(new(0, -LineHeight * (lines + 1), 0));

        // The moving line may be on its way: what counts is where it belongs.
        Vector3 FromBottom(int lines) =>
            below.Parent!.ToWorldPoint((_belowFieldHome ?? below.LocalPosition) + new Vector3(0, LineHeight * lines, 0));
    }

    static Vector3 BottomOf(Transform line) => line is RectTransform area ? area.ToWorldPoint(new(0, area.Rect.Min.Y, 0)) : line.Position;
}
