using Engine;
using Game.World;

namespace DevTools;

/// <summary>The hand of players made of code. What it does takes the same way as that of a person.</summary>
public static class Hand
{
    /// <summary>Where to aim at a thing in the room, in parts of its size from the middle.</summary>
    static readonly Vector2[] _aims =
    [
        new(0, 0),
        new(-0.35f, 0), new(0.35f, 0), new(0, -0.35f), new(0, 0.35f),
        new(-0.35f, -0.35f), new(0.35f, -0.35f), new(-0.35f, 0.35f), new(0.35f, 0.35f),
    ];

    public static void Click(Vector2 point) => ClickAsync(point).Forget();

    public static void Click(Component target) => Click(PointOf(target));

    public static void Press(Key key) => PressAsync(key).Forget();

    /// <summary>Whether somebody who looks at a control would press it now. What costs something lights up first.</summary>
    public static bool IsBright(Component target) => target.GetInParents<Costly>() is not { IsReady: false };

    /// <summary>Where to click a control or a thing in the room, in pixels: its middle, or a place that no guest or bubble hides.</summary>
    public static Vector2 PointOf(Component target)
    {
        var point = target is Collider area
            ? Camera.Main!.WorldToScreen(new(FindFree(area), 0))
            : target.GetInParents<Canvas>(includeInactive: true)!.ViewCamera!.WorldToScreen(target.Transform.Position);
        return new(point.X, point.Y);
    }

    static Vector2 FindFree(Collider area)
    {
        var (inRoom, above) = (new List<RayHit>(), new List<PointerHit>());
        foreach (var aim in _aims)
        {
            var point = area.Bounds.Center + aim * area.Bounds.Size;
            Physics.At(point, Physics.AllLayers, inRoom);
            var onScreen = Camera.Main!.WorldToScreen(new(point, 0));
            EventSystem.Current?.RaycastAll(new() { Position = new(onScreen.X, onScreen.Y) }, above);
            if (above.Count == 0 && inRoom.Find(static hit => hit.Collider.Get<IRayReceiver>() != null).Collider == area)
                return point;
        }
        return area.Bounds.Center;
    }

    static async Task ClickAsync(Vector2 point)
    {
        foreach (var kind in (DeviceEventKind[])[DeviceEventKind.MouseMoved, DeviceEventKind.MouseDown, DeviceEventKind.MouseUp])
        {
            DeviceEvents.Add(new(kind) { Position = point });
            await Wait.NextFrame();
        }
    }

    static async Task PressAsync(Key key)
    {
        DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = key });
        await Wait.NextFrame();
        DeviceEvents.Add(new(DeviceEventKind.KeyUp) { Key = key });
    }
}
