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
    const float LongestStep = 0.15f, Reach = 2;   // units
    const float MostUnseen = 0.1f, MostCovered = 0.4f;   // of what can be tapped

    /// <summary>Equipment at its place, and where it can be tapped.</summary>
    sealed record Standing(BaseViewPlacement Place, AnimatedViewBase Look, Rect Area);

    public static void Run(RestaurantConfig restaurant, SceneObject room)
    {
        var places = room.GetAllInChildren<BaseViewPlacement>(includeInactive: true);
        var all = new List<Standing>();
        foreach (var place in places)
        {
            if (!place.HasOwnId)
                Assets.Report(place, $"the place for {place.Code} needs an \"id\" that it keeps for good, such as \"{Guid.NewGuid()}\"");
            else if (places.Find(other => other.HasOwnId && other.Id == place.Id) is var first && first != place)
                Assets.Report(place, $"the places for {first!.Code} and {place.Code} have the same id; saves would mix them up");
            if (restaurant.EquipmentDB.TryGet(place.Code, out var equipment))
            {
                CheckViews(place, equipment);
                if (Find(place, equipment) is { } standing)
                    all.Add(standing);
            }
            else
                Assets.Report(place, $"{restaurant.Id} has no {place.Code}; equipment-looks.tsv says what there is");
        }
        if (room.Get<RestaurantView>() is { } view)
            CheckPlaces(view, all);
        foreach (var equipment in restaurant.EquipmentDB)
            if (!places.Exists(place => place.Code == equipment.Code))
                Assets.Report(room.Get<RestaurantView>() ?? (object)room, $"the room has no place for {equipment.Code}");
    }

    /// <summary>Whoever plays sees all of it, can tap all of it, and the waiter gets there.</summary>
    static void CheckPlaces(RestaurantView room, List<Standing> all)
    {
        for (var i = 0; i < all.Count; i++)
        {
            var (place, look, area) = all[i];
            if (room.AlwaysSeen is { } seen && Shared(area, seen) < area.Width * area.Height * (1 - MostUnseen))
                Assets.Report(place, $"{place.Code} stands off the screen; whatever players have, they see {seen.X:0.#} to {seen.XMax:0.#} across and {seen.Y:0.#} to {seen.YMax:0.#} upwards");
            foreach (var other in all.Take(i))
                if (Shared(area, other.Area) / Math.Min(area.Width * area.Height, other.Area.Width * other.Area.Height) is > MostCovered and var covered)
                    Assets.Report(place, $"{place.Code} and {other.Place.Code} cover each other by {covered:0 %}; nobody can tap both. Give it another \"position\"");
            foreach (var point in look.StandingPoints)
                if (point != null)
                    CheckPoint(room, all[i], point);
        }
    }

    static void CheckPoint(RestaurantView room, Standing one, Transform point)
    {
        var (place, at) = (one.Place, one.Place.Transform.ToWorldPoint(point.Position));
        var nearest = Vector2.Clamp(new(at.X, at.Y), one.Area.Min, one.Area.Max);
        if (Vector2.Distance(nearest, new(at.X, at.Y)) is > Reach and var away)
            Assets.Report(place, $"{place.Code}: \"{point.Name}\" lies {away:0.0} units away from it, and nobody reaches that far");
        if (room.Ways is not { } ways)
            return;
        var step = ways.Project(at) - at;
        if (new Vector2(step.X, step.Y).Length() is > LongestStep and var off)
            Assets.Report(place, $"{place.Code}: no way leads to its \"{point.Name}\", the nearest ends {off:0.0} units before it; {ways.Name}.xml needs a line such as "
                + $"<Point name=\"…\" at=\"{at.X:0.##} {at.Y:0.##} {at.Y:0.##}\" links=\"{ways.NearestName(at)}\"/>");
    }

    static float Shared(Rect a, Rect b) =>
        Math.Max(0, Math.Min(a.XMax, b.XMax) - Math.Max(a.X, b.X)) * Math.Max(0, Math.Min(a.YMax, b.YMax) - Math.Max(a.Y, b.Y));

    /// <summary>How a place looks with the last level of its equipment. Nothing while that is incomplete, which is told elsewhere.</summary>
    static Standing? Find(BaseViewPlacement place, BaseEquipmentConfig equipment)
    {
        if (equipment.AllLevels.LastOrDefault()?.ViewReference.Load() is not { } template || template.Get(place.ViewType) is not AnimatedViewBase look
            || template.GetInChildren<Collider>(includeInactive: true) is not { } touched)
            return null;
        var (area, at) = (touched.Bounds, place.Transform.Position);
        return new(place, look, area with { X = area.X + at.X, Y = area.Y + at.Y });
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
