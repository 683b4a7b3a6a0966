using System.Reactive;
using Engine;
using Game.Clients;
using Game.Config;

namespace Game.Equipment;

/// <summary>A machine of the simulation as its view sees it.</summary>
/// <param name="ProductionTimer">Counts down until the machine has made an item by itself.</param>
/// <param name="Slots">How many finished items the machine holds.</param>
/// <param name="Products">The items that are ready.</param>
/// <param name="IsEndless">The product never runs out, and all places are full of it.</param>
/// <param name="Hint">Something that is missing elsewhere can be had here.</param>
/// <param name="LevelEnded">Whether the player has won.</param>
public sealed record ProductionMachineBindingData(
    IObservable<IReadOnlyTimer?> ProductionTimer, IObservable<bool> IsWorking, int Slots,
    ReactiveList<BaseItemConfig> Products, bool IsEndless,
    IObservable<Unit> Hint, IObservable<ItemCode> ItemProduced, IObservable<bool> LevelEnded);
