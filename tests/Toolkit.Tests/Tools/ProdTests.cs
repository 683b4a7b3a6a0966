/*
 * Checks how Prod turns messages, group levels and check results into log lines. A test sets the
 * levels of a group with SetupGroup or leaves the group unknown, writes through Log, Print or
 * Check, and then compares Logged, or its bare Texts, with the lines expected. All of it goes
 * through the shared Prod.Instance, so the constructor wakes that instance and empties Logged
 * before each test.
 */
using System.Linq;
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class ProdTests : ToolkitTest
{
    public ProdTests()
    {
        // The first use of Instance writes opening lines of its own. Provoking them here lets
        // Clear remove them, so that the tests can compare the whole of Texts.
        _ = Prod.Instance;
        Logged.Clear();
    }

    /// <summary>
    /// A string context is the tag itself, any other object gives the full name of its type (with +
    /// before a nested one), and null leaves out the brackets.
    /// </summary>
    public static readonly TheoryData<object?, object?, string> Outputs = new()
    {
        { "x", "Tag", "Hostlog> [Tag] x" },
        { "x", new Shop.Offer(), "Hostlog> [Toolkit.Tests.Tools.Shop+Offer] x" },
        { "x", null, "Hostlog> x" },
        { null, null, "Hostlog> " },
    };

    [Theory]
    [MemberData(nameof(Outputs))]
    public void A_message_carries_the_tag_of_its_context(object? message, object? context, string written)
    {
        Prod.Log(message, context);

        Assert.Equal([written], Texts);
    }

    /// <summary>
    /// Levels rise from Notify to Silence. A message of level Silence passes the groups at Notify
    /// and Warning, yet a group that is itself at Silence drops even that one.
    /// </summary>
    [Theory]
    [InlineData(AlertLevel.Notify, "Notify Warning Error FatalError Silence")]
    [InlineData(AlertLevel.Warning, "Warning Error FatalError Silence")]
    [InlineData(AlertLevel.Silence, "")]
    public void A_group_writes_what_is_at_least_at_its_level(AlertLevel level, string written)
    {
        Prod.SetupGroup("Kitchen", level, CheckLevel.Any);

        foreach (var each in Enum.GetValues<AlertLevel>())
            Prod.Print(each, "Kitchen", each.ToString());

        Assert.Equal(written, string.Join(' ', Texts.Select(text => text["Kitchen> ".Length..])));
    }

    [Theory]
    [InlineData(CheckLevel.Any, "a...OK b...FAIL")]
    [InlineData(CheckLevel.Success, "a...OK")]
    [InlineData(CheckLevel.Fail, "b...FAIL")]
    [InlineData(CheckLevel.Silence, "")]
    public void A_group_writes_the_check_results_that_it_wants(CheckLevel level, string written)
    {
        Prod.SetupGroup("Kitchen", AlertLevel.Notify, level);

        Prod.Check(AlertLevel.Notify, "Kitchen", "a", true);
        Prod.Check(AlertLevel.Notify, "Kitchen", "b", false);

        Assert.Equal(written, string.Join(' ', Texts.Select(text => text["Kitchen> ".Length..])));
    }

    [Fact]
    public void An_unknown_group_writes_only_failed_checks()
    {
        // No SetupGroup has run for this name, so the defaults decide: a success is dropped and a
        // failure is written.
        Prod.Check(AlertLevel.Notify, "New", "a", true);
        Prod.Check(AlertLevel.Notify, "New", "b", false);

        Assert.Equal(["New> b...FAIL"], Texts);
    }

    [Fact]
    public void The_case_of_a_group_name_only_shows()
    {
        Prod.SetupGroup("system", AlertLevel.Warning, CheckLevel.Any);

        // The lookup ignores case, so the Warning level of "system" applies, while the line shows
        // the caller's spelling.
        Prod.Print(AlertLevel.Notify, "SYSTEM", "dropped");
        Prod.Print(AlertLevel.Error, "SYSTEM", "kept");

        Assert.Equal("SYSTEM> kept", Assert.Single(Logged).Text);
        Assert.Equal(LogKind.Error, Logged[0].Kind);
    }

    [Fact]
    public void Exceptions_pass_a_silent_group()
    {
        Prod.SetupGroup("Hostlog", AlertLevel.Silence, CheckLevel.Silence);

        Prod.LogError("dropped");
        Prod.LogException(new InvalidOperationException("kept"));

        Assert.Equal(["InvalidOperationException: kept"], Texts);
    }

    [Fact]
    public void New_groups_can_come_from_many_threads()
    {
        // With 1000 calls for 50 names, threads compete to create the same group. An exception in
        // one of them would surface from Parallel.For.
        Parallel.For(0, 1000, i => Prod.Print(AlertLevel.Notify, $"Group{i % 50}", "x"));

        var groups = ((__DefaultLog)Prod.Instance);
        Assert.Same(groups.Group("group7"), groups.Group("GROUP7"));
    }

    [Fact]
    public void The_log_is_opened_and_closed_once()
    {
        GameLoop.Reset();
        // Subscribes again after the reset. If the earlier subscription still held, each line
        // would arrive twice and Assert.Single would fail.
        Log.Written += Logged.Add;
        Prod.Print(AlertLevel.Notify, "System", "first");
        ((__DefaultLog)Prod.Instance).Initialize();
        App.Quit();

        Assert.Single(Texts, text => text.StartsWith("System> Log started: "));
        Assert.Single(Texts, text => text.StartsWith("System> Log ended: "));
    }

    [Fact]
    public void Levels_have_labels_of_one_width()
    {
        // "[Silence]   : " shows the width: 9 characters, 3 blanks to pad and 2 for the colon.
        // Numbers outside either enum count as Silence.
        Assert.All(Enum.GetValues<AlertLevel>(), level => Assert.Equal(14, HELPER_GameLog.GetName(level).Length));
        Assert.Equal("[Silence]   : ", HELPER_GameLog.GetName((AlertLevel)9));
        Assert.Equal(AlertLevel.Silence, HELPER_GameLog.ToAlertLevel((LogKind)7));
        Assert.Equal(AlertLevel.FatalError, HELPER_GameLog.ToAlertLevel(LogKind.Exception));
    }
}

static class Shop
{
    public sealed class Offer;
}
