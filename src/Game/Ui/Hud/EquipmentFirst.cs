using Engine;
using Game.Level;
using Game.World;

namespace Game.Ui;

/// <summary>
/// Lets the pointer through where a piece of equipment lies behind a panel. A player who aims a little below a table means the table.
/// </summary>
public sealed class EquipmentFirst : Behaviour, IRaycastFilter
{
    public bool IsRaycastLocationValid(Vector2 screenPosition, Camera? camera)
    {
        if (RestaurantView.View is not { ZCamera.Camera: { } eye } room)
            return true;
        var place = eye.ScreenToWorld(new(screenPosition, 0));
        foreach (var placement in room.Placements)
            if (placement.ShownView?.Get<Collider>() is { IsActiveAndEnabled: true } area && area.Contains(new(place.X, place.Y))
                && InputLockFilter.IsAllowed(area.SceneObject))
                return false;
        return true;
    }
}
