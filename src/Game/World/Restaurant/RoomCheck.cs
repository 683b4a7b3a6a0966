using System.Linq;
using Engine;
using Game.Equipment;

namespace Game.World;

/// <summary>
/// Checks that a room fits its equipment. The tables say which equipment a restaurant has, the room has a place for each piece, and
/// templates show them: who adds a machine writes all three, and is told here where they do not fit.
/// </summary>
static class RoomCheck
{
    const float LongestStep = 0.15f;   // units from the end of a way to a place where somebody stands
    const float Reach = 2;             // units from a place where somebody stands to the equipment
    const float MostUnseen = 0.1f;     // of what can be tapped
    const float MostCovered = 0.4f;    // of what can be tapped

    /// <summary>A piece of equipment at its place, and the area where it can be tapped.</summary>
    sealed record Standing(BaseViewPlacement Place, AnimatedViewBase Look, Rect Area);

    public static void Run(RestaurantConfig restaurant, SceneObject room)
    {
        var places = room.GetAllInChildren<BaseViewPlacement>(includeInactive: true);
        var all = new List<Standing>();
        foreach (var place in places)
        {
            CheckId(place, places);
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

    /// <summary>Checks that a place has an id, by which saves know it, and shares it with no other place.</summary>
    static void CheckId(BaseViewPlacement place, List<BaseViewPlacement> places)
    {
        if (!place.HasOwnId)
        {
            Assets.Report(place, $"the place for {place.Code} needs an \"id\" that it keeps for good, such as \"{Guid.NewGuid()}\"");
            return;
        }
        var first = places.Find(other => other.HasOwnId && other.Id == place.Id)!;
        if (first != place)
            Assets.Report(place, $"the places for {first.Code} and {place.Code} have the same id; saves would mix them up");
    }

    /// <summary>Checks that the player sees all equipment and can tap each piece, and that the staff gets there.</summary>
    static void CheckPlaces(RestaurantView room, List<Standing> all)
    {
        for (var i = 0; i < all.Count; i++)
        {
            var one = all[i];
            if (room.AlwaysSeen is { } seen)
                CheckSeen(one, seen);
            foreach (var other in all.Take(i))
                CheckCovered(one, other);
            foreach (var point in one.Look.StandingPoints)
                if (point != null)
                    CheckPoint(room, one, point);
        }
    }

    static void CheckSeen(Standing one, Rect seen)
    {
        if (Shared(one.Area, seen) >= SizeOf(one.Area) * (1 - MostUnseen))
            return;
        Assets.Report(one.Place, $"{one.Place.Code} stands off the screen; whatever players have, "
            + $"they see {seen.X:0.#} to {seen.XMax:0.#} across and {seen.Y:0.#} to {seen.YMax:0.#} upwards");
    }

    static void CheckCovered(Standing one, Standing other)
    {
        var covered = Shared(one.Area, other.Area) / Math.Min(SizeOf(one.Area), SizeOf(other.Area));
        if (covered > MostCovered)
            Assets.Report(one.Place, $"{one.Place.Code} and {other.Place.Code} cover each other by {covered:0 %}; "
                + "nobody can tap both. Give it another \"position\"");
    }

    /// <summary>Checks a place at which somebody stands to use a piece of equipment.</summary>
    static void CheckPoint(RestaurantView room, Standing one, Transform point)
    {
        var place = one.Place;
        var at = place.Transform.ToWorldPoint(point.Position);
        var nearest = Vector2.Clamp(new(at.X, at.Y), one.Area.Min, one.Area.Max);
        var away = Vector2.Distance(nearest, new(at.X, at.Y));
        if (away > Reach)
            Assets.Report(place, $"{place.Code}: \"{point.Name}\" lies {away:0.0} units away from it, and nobody reaches that far");
        if (room.Ways is not { } ways)
            return;
        var step = ways.Project(at) - at;
        var off = new Vector2(step.X, step.Y).Length();
        if (off > LongestStep)
            Assets.Report(place, $"{place.Code}: no way leads to its \"{point.Name}\", the nearest ends {off:0.0} units before it; "
                + $"{ways.Name}.xml needs a line such as "
                + $"<Point name=\"…\" at=\"{at.X:0.##} {at.Y:0.##} {at.Y:0.##}\" links=\"{ways.NearestName(at)}\"/>");
    }

    static float SizeOf(Rect area) => area.Width * area.Height;

    /// <summary>The size of the area that two others have in common.</summary>
    static float Shared(Rect a, Rect b)
    {
        var width = Math.Min(a.XMax, b.XMax) - Math.Max(a.X, b.X);
        var height = Math.Min(a.YMax, b.YMax) - Math.Max(a.Y, b.Y);
        return Math.Max(0, width) * Math.Max(0, height);
    }

    /// <summary>
    /// Puts the last level of a piece of equipment at its place. Null when its template is incomplete, which <see cref="CheckViews"/>
    /// tells.
    /// </summary>
    static Standing? Find(BaseViewPlacement place, BaseEquipmentConfig equipment)
    {
        var template = equipment.AllLevels.LastOrDefault()?.ViewReference.Load();
        if (template?.Get(place.ViewType) is not AnimatedViewBase look)
            return null;
        if (template.GetInChildren<Collider>(includeInactive: true) is not { } touched)
            return null;
        var area = touched.Bounds;
        var at = place.Transform.Position;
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
            if (equipment is MachineConfig { ProductionMode: ProductionMode.Auto } && level is MachineConfigLevel machine)
                CheckReadyPlaces(place, machine, template);
        }
    }

    /// <summary>Checks that what a machine has made by itself can be seen.</summary>
    static void CheckReadyPlaces(BaseViewPlacement place, MachineConfigLevel level, SceneObject template)
    {
        var ready = template.GetAllInChildren<ReadyPlace>(includeInactive: true).Count;
        if (ready < level.Slots)
            Assets.Report(place, $"{level.ViewReference} has {ready} of {level.Slots} places for what is ready");
    }
}
