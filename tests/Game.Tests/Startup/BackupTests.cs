using System.IO;
using Engine;
using Game.Background;
using Game.Config;
using Game.Models;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace Game.Tests.Startup;

/// <summary>While the game runs, the player puts a backup of his save into its folder.</summary>
public sealed class BackupTests : StartedGameTest
{
    static string Save => Path.Combine(DataFolders.Player, "data");

    static ProgressModel Progress => CoreHub.Models.Get<ProgressModel>();

    /// <summary>The player wins a level and has as many coins as its number, and the disk has it.</summary>
    static void Win(int level)
    {
        CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Soft, level, GenericOperationSource.Unknown);
        Progress.SetLevelCompleted(new(1, level), true);
        var saving = AppServicesHost.Storage.SaveDirty();
        PlayUntil(() => saving.IsCompleted);
        Assert.True(saving.Result);
    }

    [Theory]
    [InlineData(Key.Left, 10, "THIS ONE: 1-10\n<size=60%>9 coins, Jun 3, 09:0", true)]
    [InlineData(Key.Right, 7, "THE OTHER: 1-7\n<size=60%>6 coins, Jun 3, 09:0", true)]
    [InlineData(Key.Left, 9, "THIS ONE: 1-9\n<size=60%>8 coins, Jun 3, 09:0", false)]
    [InlineData(Key.Right, 7, "THE OTHER: 1-7\n<size=60%>6 coins, Jun 3, 09:0", false)]
    public void The_player_decides_which_save_stays(Key side, int level, string answer, bool playsOn)
    {
        Win(6);
        var backup = File.ReadAllBytes(Save);
        Win(8);
        File.WriteAllBytes(Save, backup);
        if (playsOn)
            Win(9);
        WaitFor<CustomDialogState>();
        GameLoop.Play(1.2);   // nobody answers a question that he has not seen
        Press(Key.Down);
        Press(side);
        Assert.StartsWith(answer, EventSystem.Current!.Selected!.GetInChildren<Text>()!.Content, StringComparison.Ordinal);
        Press(Key.Enter);
        PlayUntil(() => Progress.Current.Value.Level == level
            && AppServicesHost.Storage.OtherSave.Value == null && !Progress.IsReplacingData);
        WaitFor<MainMenuState>();

        GameLoop.Reset();
        GameProgram.StartWithoutLessons();
        WaitFor<MainMenuState>();
        GameLoop.Play(3);
        Assert.IsType<MainMenuState>(CoreHub.States.Current);   // nobody asks again
        Assert.Equal(level, Progress.Current.Value.Level);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_player_whose_choice_the_disk_refuses_is_told_and_keeps_both()
    {
        if (!OperatingSystem.IsLinux())
            return;   // elsewhere there is no disk that is always full
        Win(6);
        var backup = File.ReadAllBytes(Save);
        Win(8);
        File.WriteAllBytes(Save, backup);
        WaitFor<CustomDialogState>();
        File.CreateSymbolicLink(Save + "_temp", "/dev/full");
        GameLoop.Play(1.2);   // nobody answers a question that he has not seen
        Press(Key.Down);
        Press(Key.Right);
        Press(Key.Enter);
        var message = LocKeys.UI.WindowSyncProgressUnknownError.Localize();
        PlayUntil(() => CoreHub.States.IsCurrentAndIdle<CustomDialogState>() && CoreHub.States.Get<CustomDialogState>().Data.Message == message);
        Assert.Equal(9, Progress.Current.Value.Level);
        byte[][] both = [File.ReadAllBytes(Save), File.ReadAllBytes(Save + "_other")];
        Assert.Contains(both, save => save.AsSpan().SequenceEqual(backup));

        File.Delete(Save + "_temp");   // else the next test hears of a disk that refuses
        var saving = AppServicesHost.Storage.SaveDirty();
        PlayUntil(() => saving.IsCompleted);
        Assert.True(saving.Result);
    }

    [Fact]
    public void Lives_that_another_save_lacks_have_come_back_meanwhile()
    {
        var player = CoreHub.Models.Get<PlayerModel>();
        WaitFor<MainMenuState>();
        for (var i = 0; i < 4; i++)
            player.ConsumeLife();
        Win(6);
        var backup = File.ReadAllBytes(Save);
        player.RefillLives(GenericOperationSource.Unknown);
        GameLoop.Play(2);
        Win(8);
        Calendar.Start = Calendar.Start.AddHours(1.1);
        File.WriteAllBytes(Save, backup);
        WaitFor<CustomDialogState>();
        GameLoop.Play(1.2);   // nobody answers a question that he has not seen
        Press(Key.Down);
        Press(Key.Right);
        Press(Key.Enter);
        PlayUntil(() => Progress.Current.Value.Level == 7 && !player.IsReplacingData);
        WaitFor<MainMenuState>();
        GameLoop.Play(1);   // lives are counted once a second
        Assert.Equal(3, player.Lives.Value);
    }

    /// <summary>Another computer may share the folder, and both would answer each other.</summary>
    [Fact]
    public void A_game_that_nobody_plays_saves_nothing()
    {
        WaitFor<MainMenuState>();
        GameLoop.Play(10);
        Win(6);
        var before = File.ReadAllBytes(Save);
        GameLoop.Play(200);
        var saving = AppServicesHost.Storage.SaveDirty();
        PlayUntil(() => saving.IsCompleted);
        Assert.Equal(before, File.ReadAllBytes(Save));
    }

    [Fact]
    public void A_save_that_cannot_be_read_is_told_and_stays_beside_the_present_one()
    {
        File.WriteAllText(Save, "no save");
        Win(6);
        WaitFor<CustomDialogState>();
        GameLoop.Play(1.2);   // nobody answers a question that he has not seen
        Assert.Equal(LocKeys.UI.WindowOtherSaveUnreadable.Localize(), CoreHub.States.Get<CustomDialogState>().Data.Message);
        Press(Key.Down);
        Press(Key.Enter);
        PlayUntil(static () => File.Exists(Save + "_replaced"));
        Assert.Equal("no save", File.ReadAllText(Save + "_replaced"));
        Assert.Equal(7, Progress.Current.Value.Level);
    }
}
