using System.Linq;
using Engine;
using Game.Level;
using Game.Models;
using Game.Tests;
using Game.Ui;
using SVCore;
using Varnholt.Tools;

namespace DevTools.Tests;

/// <summary>The whole game, as a developer runs it.</summary>
public sealed class DeveloperTests : StartedGameTest, IDisposable
{
    /// <summary>Lets content name the developers' types, as the program does.</summary>
    static DeveloperTests() => ContentTypes.IncludeWithReferences(typeof(DeveloperModel).Assembly);

    /// <summary>True for everything here, and known before the game starts.</summary>
    bool IsDevelopment { get; } = App.IsDevelopment = true;

    static string Say(string command)
    {
        DebugConsole.Execute(command);
        GameLoop.Play(0.1);
        return DebugConsole.Lines[^1];
    }

    [Theory]
    [InlineData("AutoStart", "AutoStart is False")]
    [InlineData("AutoStart true", "AutoStart is True")]
    [InlineData("Speed 2.5", "Speed is 2.5")]
    [InlineData("Give Soft 250", "Soft: 250")]
    [InlineData("Give Sofd 250", "There is no currency \"Sofd\"; near: \"Soft\"")]
    [InlineData("Menu 1-99", "\"1-99\" is no level such as 3-12.")]
    [InlineData("Wim", "Unknown command!; near: \"Win\"")]
    public void The_console_says_what_has_become_of_a_command(string typed, string answer) => Assert.Equal(answer, Say(typed));

    [Fact]
    public void What_cannot_be_read_changes_nothing()
    {
        Assert.Equal("Panels is False", Say("Panels perhaps"));
        Assert.Equal("Panels cant be assigned to perhaps", DebugConsole.Lines[^2]);
        foreach (var (path, problem) in (ReadOnlySpan<(string, string)>)[("A.B.C", "Unknown command!"), ("Nobody.Name", "Unknown model!"), ("GeneralModel.Name", "Unknown field!")])
        {
            Assert.False(DebugConsole.TryGetModelValue(path, out _));
            Assert.Equal(problem, DebugConsole.Lines[^1]);
        }
    }

    [Fact]
    public void Another_day_is_kept_and_players_never_see_it()
    {
        var today = CoreHub.Time.Now;
        Say("Time 1d");
        Assert.Equal(1, Math.Round((CoreHub.Time.Now - today).TotalDays, 2));
        Assert.Equal(new(1, 0, 0, 10), new DebugTimeOffsetStore().Offset);
        App.IsDevelopment = false;
        Assert.Equal(TimeSpan.Zero, new DebugTimeOffsetStore().Offset);
        Assert.Equal(0, Math.Round((CoreHub.Time.Now - today).TotalDays, 2));
    }

    [Fact]
    public void Another_level_can_take_the_place_of_the_running_one()
    {
        foreach (var level in (LevelId[])[new(1, 5), new(1, 9)])
        {
            Say($"Level {level}");
            WaitForPlay();
            Assert.Equal(level, GameSessionContext.Running!.LevelConfig!.Number);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_level_can_be_won_from_its_panel()
    {
        CoreHub.Models.Get<GeneralModel>().ShowDebugPanels.Value = true;
        GameLoop.Play(1);
        Assert.True(Window<UIMainMenuDebugContext>().IsActivated);
        Window<UIMainMenuDebugContext>().GoOnTenLevels();
        WaitFor<MainMenuState>();
        Assert.Equal(new(1, 11), CoreHub.Models.Get<ProgressModel>().Current.Value);

        StartLevel(1, 11);
        WaitForPlay();
        Window<UILevelDebugContext>().CallGuest();
        GameLoop.Play(3);
        var wishes = DebugPanel.MessagesOutput.Values.SelectMany(static m => m).OfType<SessionDebugPanel.WishEntry>().First().Lines.ToArray();
        Assert.Equal((9, true), (wishes.Length, wishes[0].EndsWith("WishStep")));
        Window<UILevelDebugContext>().Win();
        GameLoop.Play(2);
        Assert.Equal(new(1, 12), CoreHub.Models.Get<ProgressModel>().Current.Value);
        Assert.Empty(Errors);
    }

    public void Dispose() => App.IsDevelopment = false;
}
