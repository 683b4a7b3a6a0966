/*
 * Turns the notices of an advertising network into ready flags, an open flag and results for the
 * game. Init starts the network, its Started notice loads both units, and from then on Hear drives
 * everything: a loaded unit becomes ready, a failed one waits and loads again, and a closed one
 * loads its successor. A rewarded request is remembered in _awaited until its first result has
 * been told, which is how several notices about one advertisement become a single answer.
 */
using System.Reactive.Disposables;
using Engine;

namespace Services.Ads;

/// <summary>
/// Keeps an advertisement of each kind ready. When none can be loaded, it asks again after 2, 4, 8 and at last always 64 seconds.
/// </summary>
public sealed class MediationAdAdapter : IAdapter
{
    const int LongestWait = 6;   // a power of two, in seconds

    sealed class Unit(string id) : IDisposable
    {
        public readonly ReactiveValue<bool> IsReady = new();
        /// <summary>
        /// Holds the timer of the next attempt. Assigning a new one disposes the one before, so a
        /// unit has at most one reload waiting.
        /// </summary>
        public readonly SerialDisposable Reload = new();

        public string Id { get; } = id;

        public int RetryAttempt { get; set; }

        public void Dispose() => Reload.Dispose();
    }

    readonly IAdMediation _mediation;
    readonly Unit _rewarded, _interstitial;
    readonly ReactiveValue<bool> _isAdOpen = new();
    readonly SerialDisposable _enabling = new();
    string? _awaited;   // the placement of the advertisement whose result is still to come

    public MediationAdAdapter(IAdMediation mediation, string rewardedUnitId, string interstitialUnitId)
    {
        (_mediation, _rewarded, _interstitial) = (mediation, new(rewardedUnitId), new(interstitialUnitId));
        _mediation.Noticed += Hear;
    }

    public event Action<AdRevenue>? AdRevenue;

    public event Action<RewardedVideoResult>? RewardedResult;

    public IReadOnlyReactiveValue<bool> IsAdOpen => _isAdOpen;

    public IReadOnlyReactiveValue<bool> IsRewardedReady => _rewarded.IsReady;

    public IReadOnlyReactiveValue<bool> IsInterstitialReady => _interstitial.IsReady;

    /// <summary>Nobody asks the player for his data, so nobody may use it.</summary>
    public void Init() => _mediation.Start(mayUsePersonalData: false);

    public void ShowRewardedVideo(string placement)
    {
        // This must be set before the attempt to show, because Tell drops every result while
        // nothing is awaited, also the failure told just below.
        _awaited = placement;
        if (!TryShow(_rewarded, placement))
            Tell(RewardedVideoResult.Failed("Rewarded video is not ready", placement));
    }

    public void ShowInterstitialVideo(string placement) => TryShow(_interstitial, placement);

    public void ForceDisableAdsAvailability(float seconds)
    {
        _rewarded.IsReady.Value = false;
        _interstitial.IsReady.Value = false;
        _enabling.Disposable = FrameStreams.Timer(seconds, clock: GameTime.Unscaled).Subscribe(_ =>
        {
            // The network is asked afresh, because what is loaded may have changed during the
            // pause. A unit without a name stays unavailable.
            foreach (var unit in (ReadOnlySpan<Unit>)[_rewarded, _interstitial])
                unit.IsReady.Value = unit.Id != "" && _mediation.IsReady(unit.Id);
        });
    }

    public void OnApplicationPause(bool isPaused) { }

    public void DebugAds() => _mediation.ShowDebugger();

    bool TryShow(Unit unit, string placement)
    {
        // One advertisement at a time, of whichever kind. The network itself is asked here, and
        // not the IsReady flag, which ForceDisableAdsAvailability may have lowered.
        if (unit.Id == "" || _isAdOpen.Value || !_mediation.IsReady(unit.Id))
            return false;
        // Raised before Show, so that a failure told during that call can lower it again through
        // Close.
        _isAdOpen.Value = true;
        _mediation.Show(unit.Id, placement);
        return true;
    }

    void Hear(AdNotice notice)
    {
        // Started concerns both units, so it is handled before a single unit is picked.
        if (notice.Kind == AdNoticeKind.Started)
        {
            Load(_rewarded);
            Load(_interstitial);
            return;
        }
        // Whatever does not carry the rewarded name is taken for the interstitial.
        var unit = notice.Unit == _rewarded.Id ? _rewarded : _interstitial;
        switch (notice.Kind)
        {
            case AdNoticeKind.Loaded:
                unit.IsReady.Value = true;
                unit.RetryAttempt = 0;
                break;
            case AdNoticeKind.LoadFailed:
                unit.IsReady.Value = false;
                unit.RetryAttempt++;
                // The attempt is counted first, so the first failure waits 1 << 1 = 2 seconds, the
                // third 8, and from the sixth on 64. A successful load sets the count back to 0.
                var wait = 1 << Math.Min(LongestWait, unit.RetryAttempt);
                unit.Reload.Disposable = FrameStreams.Timer(wait, clock: GameTime.Unscaled).Subscribe(_ => Load(unit));
                break;
            case AdNoticeKind.Displayed:
                unit.IsReady.Value = false;
                break;
            case AdNoticeKind.Rewarded when unit == _rewarded:
                // This uses up _awaited, so the Cancelled result that the later Hidden notice
                // brings is dropped. Without a reward, Hidden is the first to tell, and the player
                // counts as having cancelled.
                Tell(RewardedVideoResult.Success(notice.Label, notice.Amount, notice.Placement));
                break;
            case AdNoticeKind.DisplayFailed:
                Close(unit, RewardedVideoResult.Failed(notice.Error, notice.Placement));
                break;
            case AdNoticeKind.Hidden:
                Close(unit, RewardedVideoResult.Cancelled(notice.Placement));
                break;
            case AdNoticeKind.Paid:
                AdRevenue?.Invoke(new(AdsNetworkEnum.Mediation, notice.Network, notice.Unit, notice.Placement, notice.Format,
                    notice.Revenue, Interstitial: unit == _interstitial));
                break;
        }
    }

    void Load(Unit unit)
    {
        if (unit.Id != "")
            _mediation.Load(unit.Id);
    }

    /// <param name="result">What to tell unless the network has told a result before.</param>
    void Close(Unit unit, RewardedVideoResult result)
    {
        // Both flags are lowered before the result is told, so listeners already find the
        // advertisement closed and the unit not ready.
        _isAdOpen.Value = false;
        unit.IsReady.Value = false;
        if (unit == _rewarded)
            Tell(result);
        Load(unit);
    }

    /// <summary>Tells the result of an advertisement. Only the first one counts.</summary>
    void Tell(RewardedVideoResult result)
    {
        if (_awaited == null)
            return;
        // Cleared before the event, so a listener that asks for another advertisement at once does
        // not lose its new placement.
        _awaited = null;
        RewardedResult?.Invoke(result);
    }
}
