using SVCore;

namespace Game.Shop;

/// <summary>Offers the player a quieter plan.</summary>
public sealed class NoAdsOfferState : BaseRestorableState
{
    public sealed class StateData : RestorableStateData
    {
        public bool PauseGame { get; init; }
    }

    public StateData Data => RawData as StateData ?? new();

    protected override void CreateDefaultData() => SetData(new StateData());

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UINoAdsOfferContext>();
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        Activate<UINoAdsOfferContext>();
        if (!Data.PauseGame)
            return;
        CoreHub.PauseManager.Pause(this, forceSingleRefCounter: true);
        CoreHub.SoundController.SetPreset(SoundPreset.Pause);
    }

    protected override void OnDisableState()
    {
        Deactivate<UINoAdsOfferContext>();
        CoreHub.PauseManager.Unpause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Normal);
        base.OnDisableState();
    }
}
