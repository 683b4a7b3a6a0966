/*
 * Checks the ScrollController on its own, without a list, and the trackers that tell whether a
 * control can be used or is being dragged. Pull builds content, viewport and bar, keeps them in
 * the fields and returns a controller just released beyond its upper end. From there a test has to
 * play a frame and call UpdateScrolling itself for each step, as nothing else drives the
 * controller.
 */
using Binding;
using Engine;

namespace Toolkit.Tests.Bindings;

public class ScrollControllerTests : ListTest
{
    /// <summary>
    /// Filled by Pull, which has to run before a test reads these three fields.
    /// </summary>
    RectTransform _content = null!;
    RectTransform _viewport = null!;
    Scrollbar _bar = null!;

    /// <summary>A content of 1000 in a window of 300, pulled 100 over its upper end and let go.</summary>
    ScrollController Pull(ScrollMovementType movement, float length = 1000)
    {
        _viewport = Area("Viewport", Canvas.Transform, default, default, default, new(400, 300));
        _content = Area("Content", _viewport, new(0, 1), Vector2.One, new(0.5f, 1), new(0, length));
        _bar = new SceneObject("Bar", Canvas.Transform, typeof(RectTransform), typeof(Scrollbar)).Get<Scrollbar>()!;
        var controller = new ScrollController { Content = _content, Viewport = _viewport, MovementType = movement, Scrollbar = _bar };
        // The hand moves down by 100, from 250 to 150, and the content follows to -100.
        controller.BeginDrag(new(200, 250), Canvas.Camera);
        controller.OnDrag(new(200, 150), Canvas.Camera);
        GameLoop.Tick(0);   // a frame without time has no speed
        controller.UpdateScrolling();
        // Holds for each movement type, so the limits do not act while the content is held, only
        // after EndDrag.
        Assert.Equal((-100, Vector2.Zero), (_content.AnchoredPosition.Y, controller.Velocity));
        controller.EndDrag();
        return controller;
    }

    [Theory]
    [InlineData(ScrollMovementType.Clamped, 0, 0)]
    [InlineData(ScrollMovementType.Elastic, -84, 0)]
    [InlineData(ScrollMovementType.Unrestricted, -100, -100)]
    public void Beyond_the_end_a_content_is_put_back_springs_back_or_stays(ScrollMovementType movement, float next, float later)
    {
        var controller = Pull(movement);
        Tick();
        controller.UpdateScrolling();
        // The wide tolerance only asks for a first step: elastic content has to be between -99 and
        // -69, neither still at -100 nor already back at 0.
        Assert.Equal(next, _content.AnchoredPosition.Y, 15f);
        for (int i = 0; i < 50; i++)
        {
            Tick();
            controller.UpdateScrolling();
        }
        Assert.Equal(later, _content.AnchoredPosition.Y, 0.01f);
        // The window shows 300 of 1000. The size is the same for the content that stays beyond its
        // end.
        Assert.Equal(0.3f, _bar.Size, 0.001f);
    }

    [Fact]
    public void A_free_content_loses_most_of_its_speed_in_a_second()
    {
        var controller = Pull(ScrollMovementType.Unrestricted);
        // Unrestricted content meets no end that could change its speed, so only the slowing
        // counts: after 50 frames of 0.02 seconds 0.135 of the 1000 is left.
        controller.Velocity = new(0, 1000);
        for (int i = 0; i < 50; i++)
        {
            Tick();
            controller.UpdateScrolling();
        }
        Assert.Equal(135, controller.Velocity.Y, 1f);
    }

    [Theory]
    [InlineData(1000, true)]
    [InlineData(200, false)]
    public void A_scroll_bar_can_hide_while_there_is_nothing_to_scroll(float length, bool isShown)
    {
        Pull(ScrollMovementType.Clamped, length);
        // A second controller takes over the objects made by Pull and has to decide in a single
        // update: 1000 exceeds the window of 300, 200 does not.
        var controller = new ScrollController
        {
            Content = _content,
            Viewport = _viewport,
            Scrollbar = _bar,
            ScrollbarVisibility = ScrollbarVisibilityMode.AutoHide,
        };
        controller.UpdateScrolling();
        Assert.Equal(isShown, _bar.SceneObject.ActiveSelf);
        Assert.Equal(isShown, controller.isScrollingNeeded);
    }

    /// <summary>Groups from the root down: "-" locks, "+" does not, "!" hears of none above it.</summary>
    [Theory]
    [InlineData("+", "+", true)]
    [InlineData("-", "+", false)]
    [InlineData("-", "!", true)]
    [InlineData("+", "-", false)]
    [InlineData("-", "!-", true)]
    public void The_groups_above_say_whether_a_control_can_be_used(string outer, string inner, bool expected)
    {
        // Each sign adds a group, so "!-" puts two on one object. There the first cuts off the
        // rest, and the lock that follows it does not count.
        var place = new SceneObject("Outer", Canvas.Transform, typeof(RectTransform));
        AddGroups(place, outer);
        place = new("Inner", place.Transform, typeof(RectTransform));
        AddGroups(place, inner);
        var tracker = place.Add<InteractableTracker>();
        Assert.Equal(expected, tracker.IsInteractable);

        var told = new List<bool>();
        tracker.OnInteractableStateChanged += told.Add;
        var group = place.Get<CanvasGroup>()!;
        // Under a locked outer group this line alone already locks the control, so the next one
        // must not tell a second time. A control that was locked from the start tells nothing.
        group.IgnoreParentGroups = false;
        group.Interactable = false;
        Assert.Equal(expected ? [false] : [], told);
    }

    static void AddGroups(SceneObject place, string groups)
    {
        foreach (char kind in groups)
        {
            var group = place.Add<CanvasGroup>();
            (group.Interactable, group.IgnoreParentGroups) = (kind != '-', kind == '!');
        }
    }

    [Fact]
    public void A_scroll_bar_that_is_locked_or_hidden_is_let_go()
    {
        var bar = new SceneObject("Bar", Canvas.Transform, typeof(RectTransform), typeof(Scrollbar), typeof(ScrollbarStateTracker));
        var tracker = bar.Get<ScrollbarStateTracker>()!;
        var told = new List<bool>();
        tracker.OnDragStateChanged += told.Add;
        tracker.OnBeginDrag(new());
        // Locking during a drag ends it and tells false. The next attempt is ignored while the
        // lock holds, and unlocking tells nothing by itself.
        bar.Add<CanvasGroup>().Interactable = false;
        tracker.OnBeginDrag(new());
        bar.Get<CanvasGroup>()!.Interactable = true;
        tracker.OnBeginDrag(new());
        // Switching off ends the second drag in the same way, without any end event from the
        // pointer.
        bar.SetActive(false);
        Assert.Equal([true, false, true, false], told);
    }
}
