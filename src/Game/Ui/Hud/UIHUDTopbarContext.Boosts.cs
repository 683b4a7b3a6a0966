using Binding;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Models;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Ui;

// The boosts that help in the middle of a level.
public sealed partial class UIHUDTopbarContext
{
    /// <summary>Those that are open in this level.</summary>
    public readonly ListProperty<BoostElement> Boosts = new();

    const float RefuseSeconds = 0.35f;

    [Authored] EventReference _refuseSound = default;
    BoostsModel _boostsModel = null!;
    BoostDB _boostDB = null!;

    public sealed class BoostElement : BoostSourceElement
    {
        public readonly BoolProperty CanUse = new();
        public readonly IntProperty Count = new();

        /// <summary>1 right after its use, 0 when it is ready again.</summary>
        public readonly FloatProperty NormalizedReloading = new();

        readonly SpriteProperty _sprite = new();
        readonly StringProperty _countText = new("0");
        readonly TransformProperty _view = new();

        public BoostElement() => Count.ThrottleToFrameEnd().Subscribe(count => _countText.Value = StringTools.NumToOneSignStringOverflow(count));

        public BoostElement(BaseBoostConfig config) : this() => (BoostType, _sprite.Value) = (config.BoostType, config.Icon);

        public BoostTypeEnum BoostType { get; }

        /// <summary>The button, once it is there.</summary>
        public SceneObject? View => _view.Value?.SceneObject;
    }

    void ListBoosts(LevelId level)
    {
        var databases = GetContext<DatabasesContext>();
        (_boostDB, _boostsModel) = (databases.BoostDB, CoreHub.Models.Get<BoostsModel>());
        var boosts = GetContext<BoostsContext>();
        Boosts.Clear();
        foreach (var config in _boostDB)
        {
            if (config.Stage != BoostStage.InGame || !boosts.IsOpenIn(level, config.BoostType))
                continue;
            var boost = new BoostElement(config);
            boost.OnClick += _ => Use(boost);
            Boosts.Add(boost);
            _boostsModel.ObserveState(config.BoostType).Subscribe(state => (boost.Count.Value, boost.CanUse.Value) = (state.Left, state.CanUse)).AddTo(OnDeactivateDisposables);
        }
    }

    void Use(BoostElement boost)
    {
        if (IsStatesBusy || _session is not { IsInitialized: true } session || session.AgentManager.IsInputBlocked.Value)
            return;
        if (boost.Count.Value < 1 && BoostParameterMap.IsForSale(boost.BoostType))
            OfferMore(boost.BoostType);
        else if (!boost.CanUse.Value || !Apply(boost.BoostType, boost))
            Refuse(boost);
    }

    /// <summary>What the player buys here he wants to use now.</summary>
    void OfferMore(BoostTypeEnum type)
    {
        ExtraBoostsState.OfferData? offer = null;
        offer = new(pauseGame: true, type, isBought =>
        {
            if (isBought && _boostsModel.GetState(type).CanUse)
                Apply(type, offer!.Origin!);
        });
        SetStateData<ExtraBoostsState>(offer);
        SwitchState<ExtraBoostsState>(addToStack: true);
    }

    bool Apply(BoostTypeEnum type, IBoostSourceView source)
    {
        var boosts = GetContext<BoostsContext>();
        if (!boosts.HasWork(type) || !boosts.UseBoost(new(type, IsFree: false, source)) || !_boostDB.TryGet(type, out var config))
            return false;
        CoreHub.SoundController.Play2DSound(new(config.UseSound));
        return true;
    }

    /// <summary>It still works, is not ready yet, has nothing to do, or the waiter has no free hand for it. The player keeps it.</summary>
    void Refuse(BoostElement boost)
    {
        CoreHub.SoundController.Play2DSound(_refuseSound);
        if (boost.View?.Transform is not { } button)
            return;
        Tween.Kill(button, complete: true);
        button.ShakeRotation(new(0, 0, 12), RefuseSeconds, vibrato: 16, randomness: 0);
    }

    /// <summary>In every step of the level.</summary>
    protected override void OnFixedUpdate()
    {
        foreach (var boost in Boosts)
            if (_boostDB.TryGet(boost.BoostType, out var config) && config is OneShotBoostConfig { ReuseDelay: var delay })
                boost.NormalizedReloading.Value = delay > 0 ? (float)(_boostsModel.GetState(boost.BoostType).CooldownLeft / delay) : 0;
    }
}
