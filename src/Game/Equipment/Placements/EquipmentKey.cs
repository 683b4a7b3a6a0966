using Engine;
using Game.Clients;
using SVCore;

namespace Game.Equipment;

/// <summary>A button that nobody sees over a piece of equipment.</summary>
public sealed class EquipmentKey : Selectable, ISubmitHandler
{
    AnimatedViewBase? _equipment;
    Collider? _area;

    /// <summary>The piece below the button. What a lesson locks or lights there, it locks and lights for the button too.</summary>
    public SceneObject? Equipment => _equipment?.SceneObject;

    public override bool IsInWorld => true;

    /// <param name="guest">The guest whom the player helps there. The button lies over him then, and not over the equipment.</param>
    public void Follow(AnimatedViewBase? equipment, ClientHandle? guest = null)
    {
        if (equipment != _equipment)
        {
            _equipment = equipment;
            _area = equipment?.Get<Collider>();
        }
        var isThere = _area is { IsDestroyed: false, IsActiveAndEnabled: true };
        SceneObject.SetActive(isThere);
        if (isThere)
            Cover(guest is { IsDisposed: false } ? BodyOf(guest) : _area!.Bounds);
    }

    static Rect BodyOf(ClientHandle guest)
    {
        var (feet, head) = (guest.Position, guest.OverHead);
        var height = head.Y - feet.Y;
        return new(feet.X - height / 4, feet.Y, height / 2, height);
    }

    void Cover(Rect world)
    {
        var area = (RectTransform)Transform;
        var parent = (RectTransform)Transform.Parent!;
        parent.TryScreenToLocal(OnScreen(world.Min), null, out var min);
        parent.TryScreenToLocal(OnScreen(world.Max), null, out var max);
        area.AnchoredPosition = (min + max) / 2 - parent.Rect.Center;
        area.SizeDelta = max - min;
    }

    static Vector2 OnScreen(Vector2 point)
    {
        var place = CoreHub.FloatingHintManager.WorldToScreen(new(point, 0));
        return new(place.X, place.Y);
    }

    public void OnSubmit()
    {
        if (_area.IsAlive())
            _equipment!.CastBegin(PointerEvent.MouseLeft, _area.Center.X, _area.Center.Y);
    }
}
