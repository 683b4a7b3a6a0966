using System.Reactive.Disposables;
using GameModels;
using Services.Ads;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Shop;

/// <summary>Silences the game while an advertisement is open, and counts advertisements that were watched to the end.</summary>
public sealed class AdsBridge : IDisposable
{
    readonly CompositeDisposable _disposables = [];
    readonly AdsManager _ads = AdsManager.Instance;
    readonly AdsModel _model = CoreHub.Models.Get<AdsModel>();

    public AdsBridge() => _ads.IsAdOpen.Subscribe(OnAdOpenChanged).AddTo(_disposables);

    public Task InitAsync()
    {
        if (!_ads.IsInitialized)
            _ads.Init(new PlaceholderAds());
        _ads.OnRewardedVideoResult += OnRewardedVideoResult;
        Disposable.Create(() => _ads.OnRewardedVideoResult -= OnRewardedVideoResult).AddTo(_disposables);
        return Task.CompletedTask;
    }

    public void Dispose() => _disposables.Dispose();

    void OnAdOpenChanged(bool isOpen)
    {
        SystemModel.SetMusicMuted(_ads, isOpen);
        SystemModel.SetSoundMuted(_ads, isOpen);
        CoreHub.SoundController.SetSoundEnginePaused(isOpen);
    }

    void OnRewardedVideoResult(RewardedVideoResult result)
    {
        if (result.IsSuccess)
            _model.AddWatchedAd();
    }
}
