using System.Linq;
using Engine;
using Game.Equipment;

namespace Game.World;

/// <summary>
/// The tables say which equipment a restaurant has, its room has a place for each piece, and templates show them. Whoever adds a
/// machine writes all three, and hears here where they do not fit.
/// </summary>
static class RoomCheck
{
    public static void Run(RestaurantConfig restaurant, SceneObject room)
    {
        var places = room.GetAllInChildren<BaseViewPlacement>(includeInactive: true);
        foreach (var place in places)
        {
            if (!place.HasOwnId)
                Assets.Report(place, $"the place for {place.Code} needs an \"id\" that it keeps for good, such as \"{Guid.NewGuid()}\"");
            else if (places.Find(other => other.HasOwnId && other.Id == place.Id) is var first && first != place)
                Assets.Report(place, $"the places for {first!.Code} and {place.Code} have the same id; saves would mix them up");
            if (restaurant.EquipmentDB.TryGet(place.Code, out var equipment))
                CheckViews(place, equipment);
            else
                Assets.Report(place, $"{restaurant.Id} has no {place.Code}; equipment-looks.tsv says what there is");
        }
        foreach (var equipment in restaurant.EquipmentDB)
            if (!places.Exists(place => place.Code == equipment.Code))
                Assets.Report(room.Get<RestaurantView>() ?? (object)room, $"the room has no place for {equipment.Code}");
    }

    static void CheckViews(BaseViewPlacement place, BaseEquipmentConfig equipment)
    {
        foreach (var level in equipment.AllLevels)
        {
            if (level.ViewReference.Load() is not { } template)
                continue;
            if (template.Get(place.ViewType) == null)
                Assets.Report(place, $"{level.ViewReference} is no picture for it: it has no {place.ViewType.Name} on its root");
            else if (template.GetInChildren<Collider>(includeInactive: true) == null)
                Assets.Report(place, $"{level.ViewReference} has no collider, so that nobody can tap it");
            if (equipment is MachineConfig { ProductionMode: ProductionMode.Auto } && level is MachineConfigLevel { Slots: var slots }
                && template.GetAllInChildren<ReadyPlace>(includeInactive: true).Count is var ready && ready < slots)
                Assets.Report(place, $"{level.ViewReference} has {ready} of {slots} places for what is ready");
        }
    }
}
