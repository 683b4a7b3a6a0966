using Binding;
using Game.Ui;
using Services.Ads;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Shop;

/// <summary>Says that no advertisement is ready, and offers the next one as soon as it is.</summary>
public sealed class UIUnavailableAdContext : ReturningContext
{
    [InjectMark] readonly AdsManager _ads = null!;

    readonly BoolProperty _isAdReady = new();

    public void OnClickShowAd()
    {
        if (!IsStatesBusy && _isAdReady.Value)
            ShowAd();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _ads.IsRewardedReadyProp.Subscribe(isReady => _isAdReady.Value = isReady).AddTo(OnDeactivateDisposables);
    }

    void ShowAd()
    {
        GetState<UnavailableAdState>().Data?.OnShowAd?.Invoke();
        Back();
    }
}
