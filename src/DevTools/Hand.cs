using Engine;

namespace DevTools;

/// <summary>The hand of players made of code. What it does takes the same way as that of a person.</summary>
public static class Hand
{
    public static void Click(Vector2 point) => ClickAsync(point).Forget();

    public static void Click(Component target) => Click(PointOf(target));

    public static void Press(Key key) => PressAsync(key).Forget();

    /// <summary>The middle of a control, or of a thing in the room, in pixels.</summary>
    public static Vector2 PointOf(Component target)
    {
        var point = target is Collider area ? Camera.Main!.WorldToScreen(new(area.Bounds.Center, 0))
            : target.GetInParents<Canvas>(includeInactive: true)!.ViewCamera!.WorldToScreen(target.Transform.Position);
        return new(point.X, point.Y);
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
