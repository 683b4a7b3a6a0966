using Game.Boosts;
using Game.Models;
using SVCore;

namespace Game.Ui;

/// <summary>Offers a pack of a boost to a player who has none left.</summary>
public sealed class ExtraBoostsState : PausingWindowState<UIExtraBoostsContext>
{
    public sealed class OfferData(bool pauseGame, BoostTypeEnum boostType, Action<bool>? resultCallback) : RestorableStateData
    {
        Action<bool>? _resultCallback = resultCallback;

        public bool PauseGame { get; } = pauseGame;

        public BoostTypeEnum BoostType { get; } = boostType;

        /// <summary>The window of the offer, from which a boost flies that is used at once.</summary>
        public IBoostSourceView? Origin { get; set; }

        /// <summary>Tells whoever made the offer how it ended. Only the first call counts.</summary>
        public void Report(bool isBought)
        {
            var report = _resultCallback;
            _resultCallback = null;
            report?.Invoke(isBought);
        }
    }

    public OfferData Data => RawData as OfferData ?? new(false, BoostTypeEnum.Unknown, null);

    protected override void CreateDefaultData() => SetData(new OfferData(false, BoostTypeEnum.Unknown, null));

    protected override bool PausesGame => Data.PauseGame;
}
