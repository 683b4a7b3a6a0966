using System.Linq;
using Game.Tests;

namespace DevTools.Tests;

public sealed class ConsoleTests : GameTest
{
    [Theory]
    [InlineData("c", "c", "List:", "clear", "cmdlist")]
    [InlineData("CL", "clear ")]
    [InlineData("x", "x")]
    [InlineData("", "")]
    public void A_prefix_grows_as_far_as_its_commands_agree(string typed, string completed, params string[] told)
    {
        Assert.Equal(completed, DebugConsole.AutoComplete(typed));
        Assert.Equal(told, DebugConsole.Lines);
    }

    [Fact]
    public void Commands_of_one_name_run_together_and_go_one_by_one()
    {
        var ran = "";
        var second = () => { ran += "b"; };
        DebugConsole.AddCommand("Greet", () => ran += DebugConsole.PendingArgument, ConsoleCommandFlags.None);
        DebugConsole.AddCommand("GREET", second, ConsoleCommandFlags.Hidden);
        DebugConsole.Execute("greet  Anna ");
        DebugConsole.RemoveCommand("greeT", second);
        DebugConsole.Execute("Greet Bob");
        Assert.Equal("AnnabBob", ran);

        DebugConsole.PrintCommandList();
        Assert.DoesNotContain("Greet", DebugConsole.Lines);   // the last registration hid it
        Assert.Contains("CmdList", DebugConsole.Lines);
    }

    [Fact]
    public void Only_developers_have_the_commands_for_developers()
    {
        DebugConsole.AddCommand("Cheat", () => { }, ConsoleCommandFlags.Debug);
        Assert.Equal("che", DebugConsole.AutoComplete("che"));
    }

    [Fact]
    public void Old_lines_go()
    {
        for (var i = 0; i <= 80; i++)
            DebugConsole.Log($"line {i}");
        Assert.Equal((80, "line 1", 81), (DebugConsole.Lines.Count, DebugConsole.Lines[0], DebugConsole.LogVersion));

        Assert.Equal("", DebugConsole.PreviousHistoryEntry());
        foreach (var line in Enumerable.Range(0, 20).Append(15))
            DebugConsole.AddToHistory($"{line} ");
        var back = Enumerable.Range(0, 12).Select(_ => DebugConsole.PreviousHistoryEntry()).ToArray();
        Assert.Equal(["15", "19", "18", "17", "16", "14"], back[..6]);
        Assert.Equal(back[^1], back[^2]);
    }
}
