using System.Linq;
using Binding;
using SVCore;

namespace Framework.Tests.Ui;

public class MessageBoxTests : GameTest
{
    public sealed class QuietStart : BaseState, IStartState
    {
        public Task StartGameAsync() => Task.CompletedTask;
    }

    readonly List<string> _done = [];

    public MessageBoxTests()
    {
        WriteWindow<UIMessageBoxContext>("activationFlags=\"Force\" deactivationFlags=\"Force\"");
        WriteText("texts/Common.tsv", "key\ten\ncore_generic_ok\tOK\ncore_generic_cancel\tCancel\n");
        StartGame(typeof(QuietStart));
    }

    UIMessageBoxContext Ask(string question) =>
        UIMessageBoxContext.ShowYesNo(question, "", null, () => _done.Add($"{question} yes"), null, () => _done.Add($"{question} no"));

    static string Shown(UIMessageBoxContext box, string property) => ((IBindingTarget)box).GetProperty(property)!.ToString()!;

    [Fact]
    public void Questions_lie_over_each_other_and_each_is_answered_once()
    {
        var box = Ask("Tea?");
        PlayFrames(20);
        Assert.Same(box, Ask("Milk?"));
        Assert.Equal(("Milk?", "OK", "Cancel", "1"), (Shown(box, "_captionText"), Shown(box, "_acceptButtonText"), Shown(box, "_cancelButtonText"), Shown(box, "_dataType")));
        box.AcceptButtonClickHandler();
        PlayFrames(20);
        Assert.Equal(("Tea?", true), (Shown(box, "_captionText"), box.IsVisible));
        box.TryGoBack();
        PlayFrames(20);
        Assert.Equal(["Milk? yes", "Tea? no"], _done);
        Assert.False(box.IsVisible);
    }

    [Fact]
    public void A_message_has_one_button_and_a_link_that_leaves_it_open()
    {
        var box = UIMessageBoxContext.ShowInfo("News", "Much", "more", () => _done.Add("read"), "", () => _done.Add("seen"));
        PlayFrames(20);
        Assert.Equal(("OK", "more", "0"), (Shown(box, "_acceptButtonText"), Shown(box, "_linkText"), Shown(box, "_dataType")));
        box.LinkClickHandler();
        Assert.True(box.IsVisible);
        box.TryGoBack();   // closes it without pressing the button
        PlayFrames(20);
        Assert.Equal(["read"], _done);
        Assert.False(box.IsVisible);
    }

    [Fact]
    public void Closed_by_others_it_says_no_to_everything_and_does_not_ask_again()
    {
        Ask("Tea?");
        Ask("Milk?");
        PlayFrames(20);
        CoreHub.ContextManager.Deactivate<UIMessageBoxContext>();
        PlayFrames(20);
        Assert.Equal(["Tea? no", "Milk? no"], _done);
        var box = Ask("Sugar?");
        PlayFrames(20);
        box.AcceptButtonClickHandler();
        PlayFrames(20);
        Assert.False(box.IsVisible);
        Assert.Equal("Sugar? yes", _done.Last());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    public void A_question_that_a_change_of_state_takes_away_is_answered_with_no(int framesLater)
    {
        CoreHub.ContextManager.Preload<UIMessageBoxContext>();
        Ask("Tea?");
        PlayFrames(framesLater);
        CoreHub.ContextManager.ClearPreload();
        CoreHub.States.Switch<EmptyState>();
        PlayFrames(20);
        Assert.Equal(["Tea? no"], _done);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void A_question_that_comes_while_the_box_closes_is_still_asked(int framesLater)
    {
        Ask("Tea?");
        PlayFrames(20);
        CoreHub.ContextManager.Get<UIMessageBoxContext>().AcceptButtonClickHandler();
        PlayFrames(framesLater);
        var box = Ask("Milk?");
        PlayFrames(40);
        Assert.Equal(["Tea? yes"], _done);
        Assert.Equal((true, "Milk?"), (box is { IsVisible: true, IsDestroyed: false }, Shown(box, "_captionText")));
    }

    [Fact]
    public void A_question_that_others_close_may_lead_to_the_next_one()
    {
        UIMessageBoxContext.ShowYesNo("Tea?", "", cancelButtonClick: () => Ask("Milk?"));
        PlayFrames(20);
        CoreHub.ContextManager.Deactivate<UIMessageBoxContext>();
        PlayFrames(40);
        var box = CoreHub.ContextManager.Get<UIMessageBoxContext>();
        Assert.Equal((true, "Milk?"), (box.IsVisible, Shown(box, "_captionText")));
    }

    [Fact]
    public void An_answer_may_lead_to_the_next_question_and_may_fail()
    {
        UIMessageBoxContext box = null!;
        box = UIMessageBoxContext.ShowYesNo("Tea?", "", "Yes", () => Ask("Milk?"));
        PlayFrames(20);
        box.AcceptButtonClickHandler();
        Assert.Equal("Milk?", Shown(box, "_captionText"));
        UIMessageBoxContext.ShowInfo("Broken", "", okButtonClick: () => throw new InvalidOperationException("no cup"));
        box.AcceptButtonClickHandler();
        Assert.Equal("Milk?", Shown(box, "_captionText"));
        Assert.Contains("no cup", Errors.Single());
    }

    [Fact]
    public void For_half_a_second_a_question_cannot_be_answered_by_accident()
    {
        Ask("Tea?");
        PlayFrames(29);
        Assert.False(CoreHub.Input.InputEnabled);
        PlayFrames(3);
        Assert.True(CoreHub.Input.InputEnabled);
    }
}
