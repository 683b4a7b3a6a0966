using System.Linq;
using Engine;
using Game.Events;
using Game.Ui;
using SVCore;

namespace Game.Tests.Ui;

/// <summary>Bubbles and questions over the main menu.</summary>
public sealed class PopupTests : StartedGameTest
{
    static readonly Vector3 _middle = new(600, 300, 0);

    static IEnumerable<string> Shown => Window<UIGenericInfoPopupContext>().GetAllInChildren<Text>()
        .Where(static text => text.SceneObject.IsActive && text.Content != "").Select(static text => text.Content);

    static void Show(PopupRequest request)
    {
        UIGenericInfoPopupContext.Show(request);
        GameLoop.Play(0.3);
    }

    static void Touch()
    {
        foreach (var kind in (DeviceEventKind[])[DeviceEventKind.MouseDown, DeviceEventKind.MouseUp])
        {
            DeviceEvents.Add(new(kind) { Position = new(5, 5) });
            GameLoop.Play(0.05);
        }
        GameLoop.Play(0.3);
    }

    [Fact]
    public void A_hint_goes_with_the_next_touch_and_is_released_once()
    {
        var released = 0;
        Show(PopupRequest.CreateTextHint(_middle, PopupOrientation.Above, "First", () => released++));
        Assert.Equal(["First"], Shown);
        Show(PopupRequest.CreateTextHint(_middle, PopupOrientation.Below, "Second"));
        Assert.Equal(["Second"], Shown);
        Touch();
        Assert.Empty(Shown);
        GameLoop.Play(1);
        Assert.Equal(1, released);
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_info_stays_until_its_background_is_clicked_and_gives_its_content_back()
    {
        var content = new SceneObject("Content", null, typeof(RectTransform));
        content.Add<Text>().Content = "Inside";
        var released = 0;
        Show(PopupRequest.CreateInfo(_middle, PopupOrientation.Above, "Title", (RectTransform)content.Transform, () => released++));
        Assert.Equal(["Inside", "Title"], Shown.Order());
        GameLoop.Play(2);
        Assert.Equal(2, Shown.Count());
        Window<UIGenericInfoPopupContext>().BackgroundClicked();
        GameLoop.Play(1);
        Assert.Equal(1, released);
    }

    /// <summary>Keys go back to where they were.</summary>
    [Fact]
    public void Enter_closes_the_box_that_it_has_opened()
    {
        CoreHub.States.Open<BattlepassState>();
        WaitFor<BattlepassState>();
        GameLoop.Play(1);
        Press(Key.Down);
        var medal = EventSystem.Current!.Selected;
        Press(Key.Enter);
        GameLoop.Play(1);
        Assert.Contains("Medals", Shown);
        Press(Key.Enter);
        GameLoop.Play(1);
        Assert.Empty(Shown);
        Assert.Equal(medal, EventSystem.Current.Selected);
    }

    [Fact]
    public void Back_closes_a_bubble_before_its_window()
    {
        Window<UIMainMenuContext>().OpenSettings();
        WaitFor<SettingsState>();
        Show(PopupRequest.CreateTextHint(_middle, PopupOrientation.Above, "Words"));
        Press(Key.Escape);
        GameLoop.Play(0.3);
        Assert.IsType<SettingsState>(CoreHub.States.Current);
        Assert.Empty(Shown);
        Press(Key.Escape);
        WaitFor<Game.Ui.MainMenuState>();
    }

    [Fact]
    public void A_change_of_state_closes_all_bubbles()
    {
        Show(PopupRequest.CreateTextHint(_middle, PopupOrientation.Above, "Words"));
        Window<UIMainMenuContext>().OpenSettings();
        WaitFor<SettingsState>();
        GameLoop.Play(0.5);
        Assert.Empty(Shown);
    }

    /// <summary>Some of them have to be made first.</summary>
    [Fact]
    public void Of_many_bubbles_in_one_moment_the_last_one_stays()
    {
        for (var i = 1; i <= 9; i++)
            UIGenericInfoPopupContext.Show(PopupRequest.CreateTextHint(_middle, PopupOrientation.Above, $"{i}"));
        GameLoop.Play(0.5);
        Assert.Equal(["9"], Shown);
        Touch();
        Assert.Empty(Shown);
    }

    /// <summary>Wherever it points, the whole bubble can be read.</summary>
    [Theory]
    [InlineData(2, 300)]
    [InlineData(1278, 300)]
    [InlineData(640, 300)]
    public void A_bubble_stays_on_the_screen(int x, int y)
    {
        Show(PopupRequest.CreateTextHint(new(x, y, 0), PopupOrientation.Above, "Quite a long text to be read near the edge"));
        var box = Window<UIGenericInfoPopupContext>().GetAllInChildren<Text>().First(static text => text.SceneObject.IsActive && text.Content != "").Transform.Parent!;
        var bounds = box.ToWorldBounds(((RectTransform)box).Rect);
        Assert.InRange(bounds.Min.X, 0, Screen.Width);
        Assert.InRange(bounds.Max.X, 0, Screen.Width);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_answer_closes_the_dialog_only_if_it_says_so(bool closes)
    {
        var answers = 0;
        CoreHub.States.Open<CustomDialogState>(new CustomDialogState.DialogData("?", [new(true, "Yes", closes, () => answers++)], pauseGame: true, showCloseButton: false));
        WaitFor<CustomDialogState>();
        Assert.Equal(0, Time.Scale);
        Window<UICustomDialogContext>().Close();   // may not
        GameLoop.Play(0.5);
        Assert.IsType<CustomDialogState>(CoreHub.States.Current);
        Window<UICustomDialogContext>().GetAllInChildren<Button>().First(static button => button.SceneObject.IsActive && button.Name == "Primary").Clicked.Invoke();
        GameLoop.Play(1);
        Assert.Equal((1, !closes), (answers, CoreHub.States.Current is CustomDialogState));
        Assert.Equal(closes ? 1 : 0, Time.Scale);
    }

    /// <summary>Questions may be asked in the same moment, or over another one.</summary>
    [Fact]
    public void Every_question_is_asked_one_after_the_other()
    {
        var answers = Enumerable.Range(0, 3).Select(static number => Dialogs.AskAsync($"{number}", ["yes", "no"])).ToArray();
        for (var i = 0; i < answers.Length; i++)
        {
            WaitFor<CustomDialogState>();
            GameLoop.Play(1.2);   // nobody answers a question that he has not seen
            Press(Key.Down);
            Press(Key.Enter);
        }
        WaitFor<MainMenuState>();
        Assert.All(answers, static answer => Assert.Equal(0, answer.Result));
    }
}
