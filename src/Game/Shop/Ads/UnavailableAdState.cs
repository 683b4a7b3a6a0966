using Services.Ads;
using SVCore;

namespace Game.Shop;

/// <summary>No film is ready. The player can wait here for the next one, and then watch it for what he wanted.</summary>
public sealed class UnavailableAdState : BaseRestorableState
{
    public sealed class StateData : RestorableStateData
    {
        public bool PauseGame { get; init; }

        /// <summary>Asks for the film again.</summary>
        public Action? OnShowAd { get; init; }
    }

    public StateData? Data => RawData as StateData;

    /// <param name="onShowAd">Asks for the film again.</param>
    public static void Open(Action onShowAd, bool pauseGame = false)
    {
        if (AdsManager.Instance.IsAdOpen.Value)
            return;   // a second tap on what has just opened one
        CoreHub.States.SetStateData<UnavailableAdState>(new StateData { PauseGame = pauseGame, OnShowAd = onShowAd });
        CoreHub.States.Switch<UnavailableAdState>(addToStack: true);
    }

    protected override void CreateDefaultData() => SetData(new StateData());

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UIUnavailableAdContext>();
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        Activate<UIUnavailableAdContext>();
        if (Data is not { PauseGame: true })
            return;
        CoreHub.PauseManager.Pause(this, forceSingleRefCounter: true);
        CoreHub.SoundController.SetPreset(SoundPreset.Pause);
    }

    protected override void OnDisableState()
    {
        Deactivate<UIUnavailableAdContext>();
        CoreHub.PauseManager.Unpause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Normal);
        base.OnDisableState();
    }
}
