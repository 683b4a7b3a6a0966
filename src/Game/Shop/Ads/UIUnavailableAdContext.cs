using Binding;
using Game.Ui;
using Services.Ads;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Shop;

/// <summary>Says that there is no film now, and offers it as soon as there is one.</summary>
public sealed class UIUnavailableAdContext : ReturningContext
{
    readonly BoolProperty _isAdReady = new();

    public void OnClickShowAd()
    {
        if (!IsStatesBusy && _isAdReady.Value)
            ShowAd();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        AdsManager.Instance.IsRewardedReadyProp.Subscribe(isReady => _isAdReady.Value = isReady).AddTo(OnDeactivateDisposables);
    }

    void ShowAd()
    {
        GetState<UnavailableAdState>().Data?.OnShowAd?.Invoke();
        Back();
    }
}
