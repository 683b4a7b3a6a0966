using Game.Level;
using SVCore;

namespace Game.Ui;

/// <summary>The level stands still, and the player can buy more time for it.</summary>
public sealed class SecondChanceState : PausingWindowState<UILevelSecondChanceContext>
{
    public sealed class OfferData(SecondChanceController controller, Action<bool>? onResult) : RestorableStateData
    {
        public SecondChanceController Controller { get; } = controller;

        /// <summary>Tells whether the level goes on.</summary>
        public void Report(bool isBought) => onResult?.Invoke(isBought);
    }

    public OfferData Data => (RawData as OfferData)!;

    protected override bool PausesGame => true;
}
