using Game.Boosts;
using Game.Models;
using SVCore;

namespace Game.Ui;

/// <summary>Offers a pack of a boost to a player who has none left.</summary>
public sealed class ExtraBoostsState : BaseRestorableState
{
    public sealed class OfferData(bool pauseGame, BoostTypeEnum boostType, Action<bool>? resultCallback) : RestorableStateData
    {
        Action<bool>? _resultCallback = resultCallback;

        public bool PauseGame { get; } = pauseGame;

        public BoostTypeEnum BoostType { get; } = boostType;

        /// <summary>From where the boost flies if it is used at once: the window of the offer.</summary>
        public IBoostSourceView? Origin { get; set; }

        /// <summary>Only the first answer counts.</summary>
        public void Report(bool isBought)
        {
            var report = _resultCallback;
            _resultCallback = null;
            report?.Invoke(isBought);
        }
    }

    public OfferData Data => RawData as OfferData ?? new(false, BoostTypeEnum.Unknown, null);

    protected override void CreateDefaultData() => SetData(new OfferData(false, BoostTypeEnum.Unknown, null));

    protected override void OnPreload()
    {
        base.OnPreload();
        Preload<UIExtraBoostsContext>();
    }

    protected override void OnEnableState()
    {
        base.OnEnableState();
        Activate<UIExtraBoostsContext>();
        if (!Data.PauseGame)
            return;
        CoreHub.PauseManager.Pause(this, forceSingleRefCounter: true);
        CoreHub.SoundController.SetPreset(SoundPreset.Pause);
    }

    protected override void OnDisableState()
    {
        Deactivate<UIExtraBoostsContext>();
        CoreHub.PauseManager.Unpause(this);
        CoreHub.SoundController.SetPreset(SoundPreset.Normal);
        base.OnDisableState();
    }
}
