using System.Reactive.Disposables;
using Engine;
using Game.Config;

namespace Game.Equipment;

/// <summary>The settings of a piece of equipment: what it can do at each of its levels, and what it looks like.</summary>
public abstract class BaseEquipmentConfig : IdentifiableScriptable, IObservable<BaseEquipmentConfig>
{
    /// <summary>The level of the restaurant from which on the equipment is there.</summary>
    public abstract int RestaurantLevelLock { get; }

    public abstract EquipmentType Code { get; }

    public void ReleaseViews()
    {
        foreach (var level in AllLevels)
            level.ReleaseViews();
    }

    internal abstract IEnumerable<EquipmentConfigLevel> AllLevels { get; }

    /// <summary>Tells the configuration at once, and again whenever it changes its level.</summary>
    public virtual IDisposable Subscribe(IObserver<BaseEquipmentConfig> observer)
    {
        observer.OnNext(this);
        observer.OnCompleted();
        return Disposable.Empty;
    }
}
