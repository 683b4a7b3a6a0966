using System.Reactive.Disposables;
using Engine;

namespace Game.Equipment;

/// <summary>
/// Stands in the restaurant for one piece of equipment, whether the player owns it or not.
/// </summary>
public abstract class BaseViewPlacement : Behaviour, IDisposable
{
    /// <summary>Subscriptions that end with the placement.</summary>
    protected readonly CompositeDisposable Disposables = [];

    /// <summary>New for every object. What a tap on the equipment is addressed to.</summary>
    public new string Id { get; } = Guid.NewGuid().ToString();

    public abstract EquipmentType Code { get; }

    public PlacementState State { get; protected set; } = PlacementState.Locked;

    /// <summary>-1 while the equipment is not there.</summary>
    public int CurrentLevel { get; protected set; } = -1;

    public virtual void Dispose() => Disposables.Dispose();

    protected override void OnDestroy() => Dispose();
}
