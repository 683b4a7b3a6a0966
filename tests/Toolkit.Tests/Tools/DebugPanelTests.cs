/*
 * Pins down the static debug panel, where a line is keyed by its name and category joined with an
 * underscore, and logging the same key again changes the existing line. The tests write through
 * Log and LogCounter, then read back through MessagesOutput, Categories and TryGetMessage. The
 * panel is shared static state and the tests reuse names such as "Fps" and "Stats", so each one
 * counts on finding no lines left over from another. The last test covers how FPSDisplay words and
 * colours a frame time.
 */
using System.Linq;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class DebugPanelTests : ToolkitTest
{
    [Fact]
    public void A_line_is_written_once_and_then_changed()
    {
        var first = DebugPanel.Log("Fps", "Stats", 60);
        var second = DebugPanel.Log("Fps", "Stats", 59);

        Assert.Same(first, second);
        Assert.True(DebugPanel.TryGetMessage("Fps_Stats", out var found));
        Assert.Same(first, found);
        Assert.Equal("59", first.Text);
        Assert.Equal([first], DebugPanel.MessagesOutput["Stats"]);
    }

    /// <summary>
    /// The change is the new value minus the previous one, 7 - 10 = -3. A previous 0 counts as no
    /// value yet, so 0 followed by 5 reports 0 and not 5.
    /// </summary>
    [Theory]
    [InlineData(10, 7, -3)]
    [InlineData(0, 5, 0)]   // a first value is no change
    public void A_counter_shows_its_last_change(int from, int to, int change)
    {
        DebugPanel.LogCounter("Guests", "Stats", from);

        Assert.Equal(change, DebugPanel.LogCounter("Guests", "Stats", to).Change);
    }

    [Fact]
    public void Counters_remember_what_they_were_at_an_event()
    {
        var guests = DebugPanel.LogCounter("Guests", "Stats", 12);
        DebugPanel.LogCounterGlobalEvent("Level1");
        DebugPanel.LogCounter("Guests", "Stats", 7);
        var late = DebugPanel.LogCounter("Late", "Stats", 3);

        Assert.Equal("|Level1| Now", DebugPanel.Categories["Stats"].GetTitle());
        // The value at the event, 12, is right-aligned to six characters, as wide as the heading
        // "Level1"; the current 7 is padded to four. A counter first logged after the event shows
        // a dash instead.
        Assert.Equal("|    12|7   ", guests.GetSnapshotsString());
        Assert.Equal("|     -|3   ", late.GetSnapshotsString());
        Assert.True(guests.IsVisible);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_category_can_go_with_its_last_line(bool cleanup, bool stays)
    {
        DebugPanel.RemoveMessage(DebugPanel.Log("Fps", "Stats", 60), cleanup);

        Assert.Equal(stays, DebugPanel.Categories.ContainsKey("Stats"));
        Assert.False(DebugPanel.TryGetMessage("Fps_Stats", out _));
    }

    [Fact]
    public void Lines_go_by_category_and_by_kind()
    {
        DebugPanel.Log("A", "One", 1);
        DebugPanel.Log("B", "Two", 1);
        DebugPanel.LogCounter("C", "Two", 1);

        DebugPanel.RemoveMessages("One");
        DebugPanel.RemoveMessages<DebugPanel.Message>();

        // The emptied category must keep its key, or this indexer would throw.
        Assert.Empty(DebugPanel.MessagesOutput["One"]);
        Assert.Equal(["C_Two"], DebugPanel.MessagesOutput["Two"].Select(line => line.Key));
    }

    [Fact]
    public void The_highest_counters_can_come_first()
    {
        foreach (var (name, count) in new[] { ("b", 1), ("a", 1), ("c", 5) })
            DebugPanel.LogCounter(name, "Stats", count);

        // Equal counts fall back to the name: "a" comes before "b" although "b" was logged first.
        DebugPanel.ResortByNow("Stats");

        Assert.Equal(["c_Stats", "a_Stats", "b_Stats"], DebugPanel.MessagesOutput["Stats"].Select(line => line.Key));
    }

    /// <summary>
    /// For 0.25 s the text holds 0.25 * 1000 = 250.0 ms and 1 / 0.25 = 4 fps.
    /// </summary>
    [Theory]
    [InlineData(0.25f, "250.0 ms (4 fps) :'(", "#FF0000FF")]
    [InlineData(0.05f, "50.0 ms (20 fps)", "#FFEB04FF")]
    [InlineData(0.02f, "20.0 ms (50 fps)", "#00FF00FF")]
    public void Slow_frames_are_told_in_colour(float seconds, string text, string color)
    {
        var shown = FPSDisplay.Describe(seconds);

        Assert.Equal((text, color), (shown.Text, shown.Color.ToString()));
    }
}
