/*
 * Feeds touch events for two fingers to a vertical scroll list and checks how far its content
 * moves. The content should follow the mean position of the fingers, without a jump when one is
 * added or lifted.
 */
using Engine;
using SVCore;

namespace Framework.Tests.Controls;

public class MultiTouchScrollRectTests : InterfaceTest
{
    /// <summary>
    /// Plays a frame after each event, so that moves are handled one by one. The finger number also
    /// sets x: finger 1 is at 200, finger 2 at 300.
    /// </summary>
    static void Touch(DeviceEventKind kind, int finger, float y)
    {
        DeviceEvents.Add(new(kind) { Position = new(100 + finger * 100, y), Code = finger });
        PlayFrames(1);
    }

    [Fact]
    public void A_list_follows_the_average_of_all_fingers_and_never_jumps()
    {
        var view = Place<Image>(new(0, 0, 500, 500)).SceneObject.Add<MultiTouchScrollRect>();
        view.Content = Place<LayoutElement>(new(0, -1000, 500, 2000), view.Transform).Transform as RectTransform;
        (view.Horizontal, view.Inertia) = (false, false);
        // Adding 1000 cancels the starting offset, so this begins at 0; with inertia off, only the
        // fingers move the content.
        float Moved() => view.Content!.AnchoredPosition.Y + 1000;

        Touch(DeviceEventKind.TouchDown, 1, 100);
        for (var y = 110; y <= 200; y += 10)
            Touch(DeviceEventKind.TouchMoved, 1, y);
        var alone = Moved();
        Assert.InRange(alone, 60, 100);   // the first pixels only make it a drag

        // The mean leaps from 200 to 250 here, which must not show. Finger 2 then travels 100
        // while finger 1 rests, so the mean moves by 50.
        Touch(DeviceEventKind.TouchDown, 2, 300);
        for (var y = 310; y <= 400; y += 10)
            Touch(DeviceEventKind.TouchMoved, 2, y);
        var together = Moved();
        Assert.InRange(together - alone, 40, 60);

        // The mean leaps from 300 to 400, yet the list stays put; the remaining finger then moves
        // it by its full 20.
        Touch(DeviceEventKind.TouchUp, 1, 200);
        Assert.Equal(together, Moved(), 0.01f);
        Touch(DeviceEventKind.TouchMoved, 2, 420);
        Assert.Equal(together + 20, Moved(), 0.01f);
        Touch(DeviceEventKind.TouchUp, 2, 420);
        Assert.Empty(Errors);
    }
}
