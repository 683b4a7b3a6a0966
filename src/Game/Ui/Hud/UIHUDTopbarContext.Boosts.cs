using Binding;
using Engine;
using Game.Boosts;
using Game.Models;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Ui;

// The boosts that help in the middle of a level.
public sealed partial class UIHUDTopbarContext
{
    /// <summary>The boosts that are open in this level.</summary>
    public readonly ListProperty<BoostElement> Boosts = new();

    const double PointingSeconds = 4;

    [Authored] EventReference _refuseSound = default;

    readonly BoolProperty _isPausePointedAt = new();
    BoolProperty? _arrow;   // the one that is shown
    double _pointingEnd;

    public sealed class BoostElement : BoostSourceElement
    {
        public readonly BoolProperty CanUse = new();
        public readonly IntProperty Count = new();

        /// <summary>The part of the wait for the next use that is left: 1 right after a use, 0 when the boost is ready again.</summary>
        public readonly FloatProperty NormalizedReloading = new();

        public readonly BoolProperty IsPointedAt = new();

        readonly SpriteProperty _sprite = new();
        readonly StringProperty _countText = new("0");
        readonly TransformProperty _view = new();

        public BoostElement() => Count.ThrottleToFrameEnd()
            .Subscribe(count => _countText.Value = StringTools.NumToOneSignStringOverflow(count));

        public BoostElement(BaseBoostConfig config) : this() => (BoostType, _sprite.Value) = (config.BoostType, config.Icon);

        public BoostTypeEnum BoostType { get; }

        /// <summary>The button of the boost, as soon as it has been made.</summary>
        public SceneObject? View => _view.Value?.SceneObject;
    }

    void ListBoosts(LevelId level)
    {
        Boosts.Clear();
        foreach (var config in _databases.BoostDB)
        {
            if (config.Stage != BoostStage.InGame || !_boosts.IsOpenIn(level, config.BoostType))
                continue;
            var boost = new BoostElement(config);
            boost.OnClick += _ => Use(boost);
            Boosts.Add(boost);
            _boostsModel.ObserveState(config.BoostType).Subscribe(state =>
            {
                boost.Count.Value = state.Left;
                boost.CanUse.Value = state.CanUse;
            }).AddTo(OnDeactivateDisposables);
        }
    }

    void Use(BoostElement boost)
    {
        if (IsStatesBusy || !_session.IsInitialized || _session.AgentManager.IsInputBlocked.Value)
            return;
        if (boost.Count.Value < 1 && BoostParameterMap.IsForSale(boost.BoostType))
            OfferMore(boost.BoostType);
        else if (!boost.CanUse.Value || !Apply(boost.BoostType, boost))
            boost.View?.Transform.Refuse(_refuseSound);   // it still works, is not ready, would change nothing, or no hand is free
    }

    /// <summary>Sells a pack of the boost. The player wants to use the first of it at once.</summary>
    void OfferMore(BoostTypeEnum type)
    {
        ExtraBoostsState.OfferData? offer = null;
        offer = new(pauseGame: true, type, isBought =>
        {
            if (isBought && _boostsModel.GetState(type).CanUse)
                Apply(type, offer!.Origin!);
        });
        OpenState<ExtraBoostsState>(offer);
    }

    bool Apply(BoostTypeEnum type, IBoostSourceView source)
    {
        if (!_boosts.HasWork(type) || !_boosts.UseBoost(new(type, IsFree: false, source)))
            return false;
        if (_databases.BoostDB.TryGet(type, out var config))
            CoreHub.SoundController.Play2DSound(new(config.UseSound));
        return true;
    }

    /// <summary>Points at the broom, or where there is none yet, at the pause, behind which the level can begin again.</summary>
    /// <returns>Whether there is a broom.</returns>
    public bool PointAtWayOut()
    {
        BoostElement? broom = null;
        foreach (var boost in Boosts)
            if (boost.BoostType == BoostTypeEnum.InstantCleanup)
                broom = boost;
        StopPointing();
        _arrow = broom?.IsPointedAt ?? _isPausePointedAt;
        _arrow.Value = true;
        _pointingEnd = Time.UnscaledNow + PointingSeconds;
        return broom != null;
    }

    void StopPointing()
    {
        if (_arrow == null)
            return;
        _arrow.Value = false;
        _arrow = null;
    }

    protected override void OnFixedUpdate()
    {
        foreach (var boost in Boosts)
            if (_databases.BoostDB.TryGet(boost.BoostType, out var config) && config is OneShotBoostConfig { ReuseDelay: var delay })
                boost.NormalizedReloading.Value = delay > 0 ? (float)(_boostsModel.GetState(boost.BoostType).CooldownLeft / delay) : 0;
    }
}
