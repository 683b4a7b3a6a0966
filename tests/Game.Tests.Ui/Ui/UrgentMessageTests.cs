using System.IO;
using System.Linq;
using System.Threading;
using Engine;
using Game.Background;
using Game.Level;
using Game.Ui;
using SVCore;

namespace Game.Tests.Ui;

/// <summary>What cannot wait reaches the player wherever he is, and he can always answer.</summary>
public sealed class UrgentMessageTests : StartedGameTest
{
    static UrgentMessages Messages => UrgentMessages.Instance!;

    static IEnumerable<string> Shown => Messages.GetAllInChildren<Text>().Select(static text => text.Content);

    static void Tap(string button)
    {
        var place = Messages.GetAllInChildren<Button>().Single(shown => shown.Name == button).Transform.Position;
        foreach (var kind in (DeviceEventKind[])[DeviceEventKind.MouseMoved, DeviceEventKind.MouseDown, DeviceEventKind.MouseUp])
        {
            DeviceEvents.Add(new(kind) { Position = new(place.X, place.Y) });
            GameLoop.Play(0.05);
        }
    }

    [Fact]
    public void It_holds_the_level_and_is_answered_whatever_a_lesson_has_locked()
    {
        StartLevel(1, 3);
        WaitForPlay();
        using var noInput = CoreHub.Input.Disable(this);
        using var noTaps = InputLockFilter.LockAll();
        var nextTap = CoreHub.Input.WaitForClickAsync();
        var answer = Messages.AskAsync("Trouble", "The disk is full.", "OK");
        GameLoop.Play(1);
        Assert.Equal(0, Time.Scale);
        Tap("Answer");
        Assert.True(answer.IsCompletedSuccessfully);
        GameLoop.Play(0.5);
        Assert.Equal((1, false), (Time.Scale, UrgentMessages.IsOpen));
        Assert.False(nextTap.IsCompleted);   // the lesson has not taken it for its own
    }

    /// <summary>A virus scanner makes a disk refuse for a moment. A full one is full until somebody makes room.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_message_is_there_only_while_a_disk_goes_on_refusing(bool recovers)
    {
        if (!OperatingSystem.IsLinux())
            return;   // elsewhere there is no disk that is always full
        Assert.True(AppServicesHost.Storage.SaveAll().Result);   // or the game's own writer may still be at work there
        var arriving = AppServicesHost.Storage.CatalogPath + "_temp";
        File.CreateSymbolicLink(arriving, "/dev/full");
        Assert.False(AppServicesHost.Storage.SaveAll().Result);
        if (recovers)
        {
            File.Delete(arriving);
            Assert.True(AppServicesHost.Storage.SaveAll().Result);
        }
        GameLoop.Play(4);
        File.Delete(arriving);
        Assert.Equal(!recovers, UrgentMessages.IsOpen);
        Assert.True(AppServicesHost.Storage.SaveAll().Result);
        GameLoop.Play(1);
        Assert.False(UrgentMessages.IsOpen);
    }

    [Fact]
    public void The_game_stands_still_whenever_its_own_files_are_gone()
    {
        var content = DataFolders.Content;
        for (var times = 0; times < 2; times++)
        {
            DataFolders.Content = content + "-unplugged";
            var isTold = PlayUntilMessageIs(open: true);
            GameLoop.Play(0.05);   // the message may have come at the end of the last frame
            var scale = Time.Scale;
            DataFolders.Content = content;
            Assert.Equal((true, 0, true), (isTold, scale, PlayUntilMessageIs(open: false)));
        }
    }

    static bool PlayUntilMessageIs(bool open) => SpinWait.SpinUntil(() =>
    {
        GameLoop.Play(0.05);
        return UrgentMessages.IsOpen == open;
    }, TimeSpan.FromMinutes(1));

    [Fact]
    public void A_message_taken_back_leaves_the_one_before_it_open()
    {
        var first = Messages.AskAsync("First", "", "OK");
        var second = Messages.AskAsync("Second", "", "OK");
        Messages.TakeBack(second);
        GameLoop.Play(1);
        Assert.Contains("First", Shown);
        Tap("Answer");
        GameLoop.Play(1);
        Assert.Equal((true, true, false), (first.IsCompleted, second.IsCompleted, UrgentMessages.IsOpen));
    }

    /// <summary>Who closes the game is asked at once, and not after everything that there was to read.</summary>
    [Fact]
    public void A_question_comes_before_what_is_only_to_be_read()
    {
        var first = Messages.AskAsync("First", "", "OK");
        var second = Messages.AskAsync("Second", "", "OK");
        GameLoop.Play(1);
        var question = Messages.AskAsync("Question", "", "Again", "Close");
        Assert.Contains("Question", Shown);
        foreach (var message in (Task[])[question, first, second])
        {
            GameLoop.Play(1);
            Assert.False(message.IsCompleted);
            Tap("Answer");
            Assert.True(message.IsCompleted);
        }
        GameLoop.Play(1);
        Assert.False(UrgentMessages.IsOpen);
    }

    [Fact]
    public void Enter_gives_the_harmless_answer_also_when_arrows_were_used_before()
    {
        var message = Messages.AskAsync("Message", "", "OK");
        GameLoop.Play(1);
        Press(Key.Down);
        Press(Key.Enter);
        var question = Messages.AskAsync("Question", "", "Again", "Close");
        GameLoop.Play(1);
        Press(Key.Enter);
        Assert.Equal((true, true), (message.IsCompleted, question.IsCompleted && question.Result));
    }

    [Fact]
    public void It_stays_until_it_was_read_and_the_next_one_follows()
    {
        var first = Messages.AskAsync("First", "", "Again", "Close");
        var second = Messages.AskAsync("Second", "", "Again", "Close");
        StartLevel(1, 3);
        GameLoop.Play(1);
        CoreHub.States.SwitchToMainMenu();
        WaitFor<MainMenuState>();
        GameLoop.Play(0.1);
        Assert.Equal(0, Time.Scale);
        Assert.Contains("First", Shown);
        Press(Key.Enter);
        GameLoop.Play(1);
        Assert.True(first.IsCompletedSuccessfully);
        Assert.Contains("Second", Shown);
        Press(Key.Escape);   // is no answer to a question
        Assert.False(second.IsCompleted);
        Tap("OtherAnswer");
        Assert.False(second.Result);
    }
}
