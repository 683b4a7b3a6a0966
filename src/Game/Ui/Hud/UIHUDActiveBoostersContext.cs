using System.Reactive.Disposables;
using Binding;
using Binding.Base;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Models;
using SVCore;

namespace Game.Ui;

/// <summary>Shows which of the boosts that the player took along work in this level.</summary>
public sealed class UIHUDActiveBoostersContext : BaseUIContext
{
    [InjectMark] readonly BoostsModel _boosts = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    readonly ListProperty<BoostElement> _boosters = new();
    readonly CompositeDisposable _following = [];

    public enum BoostSelectionState
    {
        Locked = 0,
        Available = 1,
        Selected = 2,
    }

    public sealed class BoostElement : BaseListElementData
    {
        public readonly IntProperty State = new((int)BoostSelectionState.Available);
        readonly BoostViewProperty _template = new();

        public BoostElement() { }

        public BoostElement(SceneObject? template) => _template.Value = template;

        internal void Follow(BoostsModel.BoostState state) => State.Value = (int)(state switch
        {
            { IsUnlocked: false } => BoostSelectionState.Locked,
            { Active: true } => BoostSelectionState.Selected,
            _ => BoostSelectionState.Available,
        });
    }

    /// <summary>Lists the boosts that work now. A boost that ends later stays in the list, and looks as if it had ended.</summary>
    protected override void OnActivate()
    {
        base.OnActivate();
        _boosters.Clear();
        foreach (var boost in _databases.BoostDB)
        {
            if (boost.Stage != BoostStage.LevelStart || !_boosts.GetState(boost.BoostType).Active)
                continue;
            var element = new BoostElement(Assets.Template(boost.View.Address));
            _following.Add(_boosts.ObserveState(boost.BoostType).Subscribe(element.Follow));
            _boosters.Add(element);
        }
    }

    protected override void OnDeactivate()
    {
        _following.Clear();
        base.OnDeactivate();
    }
}

/// <summary>The picture of a boost, as a template.</summary>
public sealed class BoostViewProperty : Property<SceneObject?>;
