using System.Linq;
using System.Reactive;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using SVCore;

namespace DevTools.Gallery;

/// <summary>Machines of all levels in everything that they can be doing: nobody should need the words below.</summary>
static class MachinesPage
{
    const float Columns = 4;

    [DrawnAs("gallery/machines")]
    static void Show()
    {
        Drawables.AddCamera();
        var hints = HintsPage.MakeManager();
        PlacementHints.Manager = hints;
        Add(hints, 0, "makes its first", 1, EquipmentType.Food1Machine, level: 0, ready: 0, progress: 0.3);
        Add(hints, 1, "makes another", 1, EquipmentType.Food1Machine, level: 1, ready: 1, progress: 0.6);
        Add(hints, 2, "full", 1, EquipmentType.Food1Machine, level: 3, ready: 3);
        Add(hints, 3, "the waiter needs it", 1, EquipmentType.Food1Machine, level: 1, ready: 1, progress: 0.1, isWanted: true);
        Add(hints, 4, "makes its first", 1, EquipmentType.Drink1Machine, level: 0, ready: 0, progress: 0.5);
        Add(hints, 5, "makes another", 1, EquipmentType.Drink1Machine, level: 1, ready: 1, progress: 0.7);
        Add(hints, 6, "fills the last cup", 1, EquipmentType.Drink1Machine, level: 3, ready: 2, progress: 0.2);
        Add(hints, 7, "never runs out", 1, EquipmentType.CleanerStorage, level: 0, ready: 0);
        Add(hints, 8, "waits for a raw cake", 4, EquipmentType.Ingredient1Machine, level: 1, ready: 0);
        Add(hints, 9, "the waiter works", 5, EquipmentType.Food2Machine, level: 1, ready: 0, isWorking: true);
        Add(hints, 10, "never runs out", 5, EquipmentType.Food1Machine, level: 3, ready: 1);
        Add(hints, 11, "never runs out", 5, EquipmentType.PreDishMachine, level: 3, ready: 1);
    }

    static void Add(FloatingHintManager hints, int number, string name, int restaurant, EquipmentType code, int level, int ready,
        double progress = 0, bool isWorking = false, bool isWanted = false)
    {
        var place = new Vector3((number % Columns - (Columns - 1) / 2) * 3.6f, 1.6f - (int)(number / Columns) * 2.9f, 0);
        var config = Assets.Load<RestaurantDB>("databases/restaurants")!.GetRestaurant(restaurant)!.EquipmentDB.Get<MachineConfig>(code)!;
        var machine = Assets.Template("templates/gallery/machine")!.Copy(place, Quaternion.Identity).Get<ProductionMachineViewPlacement>()!;
        machine.SetLevel(0, out _);
        machine.LoadViewAsync(config.GetLevelConfig(level)).Forget();
        var timer = progress > 0 ? new ObservableCountdownTimer(4) : null;
        timer?.Tick(4 * progress);
        machine.BindData(new(
            Observable.Return(timer),
            Observable.Return(isWorking || timer != null),
            config.Slots,
            new(Enumerable.Repeat(config.Product, ready)),
            config.ProductionMode == ProductionMode.AlwaysAvailable,
            isWanted ? FrameStreams.Timer(1).Select(_ => Unit.Default) : Observable.Never<Unit>(),
            Observable.Never<ItemCode>(),
            Observable.Never<bool>()));
        HintsPage.AddLabel(hints, name, place - new Vector3(0, 0.3f, 0));
    }
}
