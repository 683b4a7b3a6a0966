using SVCore;

namespace Game.Shop;

/// <summary>Offers the player a quieter plan.</summary>
public sealed class NoAdsOfferState : PausingWindowState<UINoAdsOfferContext>
{
    public sealed class StateData : RestorableStateData
    {
        public bool PauseGame { get; init; }
    }

    public StateData Data => RawData as StateData ?? new();

    protected override void CreateDefaultData() => SetData(new StateData());

    protected override bool PausesGame => Data.PauseGame;
}
