using System.Threading;
using Engine;
using Game.Config;
using Game.Tutorial;
using Game.World;
using SVCore;

namespace Game.Tests.Tutorial;

public sealed class SpeechTests : StartedGameTest
{
    int _hidden;

    static UICharacterSpeechContext Speech => CoreHub.ContextManager.Activate<UICharacterSpeechContext>()!;

    static DialogPhrase Line(int number)
    {
        Assert.True(Window<DatabasesContext>().DialogsDB.TryGetPhrase(new("waffles-1", number), out var phrase));
        return phrase;
    }

    void Say(int number, PhraseOptions options = PhraseOptions.PauseGame, CancellationToken token = default) => Speech.ShowShort(null, Line(number), options, token, () => _hidden++);

    static (bool IsOpen, bool IsPaused, int Lit) Now => (Window<UICharacterSpeechContext>().IsActivated, CoreHub.TimeTools.IsModelPaused, Highlighter.HighlightedCount);

    static readonly (bool, bool, int) Silence = (false, false, 0);

    [Fact]
    public void A_line_ends_with_whoever_lets_it_be_said()
    {
        using var lesson = new CancellationTokenSource();
        Say(1, token: lesson.Token);
        GameLoop.Play(0.5);
        Assert.Equal((true, true, 1), Now);
        lesson.Cancel();
        GameLoop.Play(0.5);
        Assert.Equal((Silence, 1), (Now, _hidden));

        Say(2, token: lesson.Token);
        GameLoop.Play(0.5);
        Assert.Equal((Silence, 2), (Now, _hidden));
    }

    [Fact]
    public void The_next_line_takes_over_what_the_last_one_held()
    {
        Say(1);
        Say(2, PhraseOptions.NoHighlight);
        GameLoop.Play(0.3);
        Assert.Equal(((true, false, 0), 1), (Now, _hidden));
        Speech.Close();
        GameLoop.Play(0.05);
        Say(3);   // while the last one still goes
        GameLoop.Play(1);
        Assert.Equal(((true, true, 1), 2), (Now, _hidden));
        Speech.Close();
        Speech.Close();
        GameLoop.Play(1);
        Assert.Equal((Silence, 3), (Now, _hidden));
    }

    [Fact]
    public void Nobody_goes_on_talking_in_another_state()
    {
        Say(1);
        GameLoop.Play(0.3);
        StartLevel(1, 1);
        var speech = Window<UICharacterSpeechContext>();
        Assert.Equal((false, false, 1), (speech.IsActivated, Highlighter.IsHighlighted(speech.SceneObject), _hidden));
    }

    [Fact]
    public void A_tap_shows_the_rest_of_a_line_and_the_next_one_goes_on()
    {
        Say(1);
        GameLoop.Play(0.5);
        Assert.True(Speech.ShowRest());
        GameLoop.Play(0.1);
        Assert.False(Speech.ShowRest());

        Say(2);
        GameLoop.Play(5);   // somebody reads it
        Assert.False(Speech.ShowRest());
    }

    [Theory]
    [InlineData("waffles-1", 5, true)]
    [InlineData("waffles-1", 6, false)]
    [InlineData("waffles-1", 0, false)]
    [InlineData("nothing", 1, false)]
    public void Only_lines_that_exist_are_found(string dialog, int number, bool exists) =>
        Assert.Equal(exists, Window<DatabasesContext>().DialogsDB.TryGetPhrase(new(dialog, number), out _));
}
