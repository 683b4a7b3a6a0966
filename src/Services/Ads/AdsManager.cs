using Engine;
using Engine.Streams;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace Services.Ads;

/// <summary>Lets developers decide whether there are advertisements, whatever the network says.</summary>
public enum AdsAvailabilityModeEnum
{
    Unchanged = 0,
    ForceDisable = 1,
    ForceEnable = 2,
}

/// <summary>
/// The game's way to advertisements: which can be shown, and how those came out that were watched for a reward. A player who has paid for
/// quiet gets the rewards without the advertisements.
/// </summary>
public sealed class AdsManager
{
    const string NotReady = "Rewarded video is not ready";

    readonly ReactiveValue<IAdapter?> _adapter = new();
    readonly ReactiveValue<AdsAvailabilityModeEnum> _adsDebugMode = new();
    readonly ReactiveValue<bool> _isFreeAds = new(), _isRewardedReady = new(), _isInterstitialReady = new(), _isAdOpen = new();
    TaskCompletionSource<RewardedVideoResult>? _request;

    static AdsManager() => GameLoop.OnReset(static () => Instance = new());

    AdsManager()
    {
        Follow(static adapter => adapter.IsRewardedReady)
            .CombineLatest(_adsDebugMode, _isFreeAds, static (isReady, mode, isFree) => isFree || IsReady(isReady, mode))
            .Subscribe(isReady => _isRewardedReady.Value = isReady);
        Follow(static adapter => adapter.IsInterstitialReady)
            .CombineLatest(_adsDebugMode, IsReady)
            .Subscribe(isReady => _isInterstitialReady.Value = isReady);
        Follow(static adapter => adapter.IsAdOpen)
            .Subscribe(isOpen => _isAdOpen.Value = isOpen);
    }

    public static AdsManager Instance { get; private set; } = new();

    public event Action<AdRevenue>? OnAdRevenue;

    /// <summary>Tells how each advertisement for a reward came out that could be shown.</summary>
    public event Action<RewardedVideoResult>? OnRewardedVideoResult;

    public AdsAvailabilityModeEnum AdsDebugMode { get => _adsDebugMode.Value; set => _adsDebugMode.Value = value; }

    /// <summary>True when somebody shows advertisements.</summary>
    public bool IsInitialized => _adapter.Value != null;

    public bool IsFreeAds => _isFreeAds.Value;

    public bool IsRewardedReady => _isRewardedReady.Value;

    public bool IsInterstitialReady => _isInterstitialReady.Value;

    public IReadOnlyReactiveValue<bool> IsFreeAdsProp => _isFreeAds;

    public IReadOnlyReactiveValue<bool> IsRewardedReadyProp => _isRewardedReady;

    public IReadOnlyReactiveValue<bool> IsInterstitialReadyProp => _isInterstitialReady;

    public IReadOnlyReactiveValue<bool> IsAdOpen => _isAdOpen;

    /// <summary>Starts the network that the settings name. Only the first call counts.</summary>
    public AdsManager Init(IAdMediation mediation)
    {
        if (_adapter.Value != null)
        {
            Prod.LogWarning("AdsManager: Already initialized", this);
            return this;
        }
        var settings = AdsSettings.Instance;
        if (settings?.Network is { } network and not AdsNetworkEnum.Mediation)
            throw new ArgumentOutOfRangeException(nameof(network), network, "No advertisements of this network can be shown.");
        var units = settings?.Mediation;
        return Init(new MediationAdAdapter(mediation, units?.RewardedUnitId ?? "", units?.InterstitialUnitId ?? ""));
    }

    /// <summary>Lets this adapter show the advertisements from now on.</summary>
    public AdsManager Init(IAdapter adapter)
    {
        adapter.RewardedResult += result => Tell(adapter, result);
        adapter.AdRevenue += revenue => OnAdRevenue.TryCatchCall(revenue);
        _adapter.Value = adapter;
        adapter.Init();
        return this;
    }

    public void SetFreeAds(bool isFree) => _isFreeAds.Value = isFree;

    /// <summary>
    /// Shows an advertisement for a reward, one at a time. The answer belongs to this request alone and comes when the player is back in
    /// the game.
    /// </summary>
    /// <param name="placement">What the player gets the reward for.</param>
    public Task<RewardedVideoResult> ShowRewardedVideo(string placement)
    {
        if (IsFreeAds)
        {
            var present = RewardedVideoResult.Success(placement);
            OnRewardedVideoResult.TryCatchCall(present);
            return Task.FromResult(present);
        }
        if (_request != null || _adapter.Value is not { } adapter || !IsRewardedReady)
        {
            Prod.LogWarning(NotReady, this);
            return Task.FromResult(RewardedVideoResult.Failed(NotReady, placement));
        }
        var request = new TaskCompletionSource<RewardedVideoResult>(TaskCreationOptions.RunContinuationsAsynchronously);
        _request = request;
        adapter.ShowRewardedVideo(placement);
        return request.Task;
    }

    /// <summary>Shows an advertisement between two levels, if one is ready.</summary>
    public void ShowInterstitialVideo()
    {
        if (_adapter.Value is { } adapter)
            adapter.ShowInterstitialVideo("");
        else
            Prod.LogWarning("AD adapter is null", this);
    }

    public void OnApplicationPause(bool isPaused) => _adapter.Value?.OnApplicationPause(isPaused);

    public void DebugAds() => _adapter.Value?.DebugAds();

    /// <summary>Follows a value of the present adapter. Without an adapter it is false.</summary>
    IObservable<bool> Follow(Func<IAdapter, IObservable<bool>> value) =>
        _adapter.Select(adapter => adapter == null ? Observable.Return(false) : value(adapter)).Switch();

    static bool IsReady(bool isReady, AdsAvailabilityModeEnum mode) => mode switch
    {
        AdsAvailabilityModeEnum.ForceEnable => true,
        AdsAvailabilityModeEnum.ForceDisable => false,
        _ => isReady,
    };

    void Tell(IAdapter adapter, RewardedVideoResult result)
    {
        if (adapter != _adapter.Value)
            return;
        var request = _request;
        _request = null;
        request?.SetResult(result);
        OnRewardedVideoResult.TryCatchCall(result);
    }
}
