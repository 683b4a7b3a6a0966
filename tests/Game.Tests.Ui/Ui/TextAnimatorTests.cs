using Engine;
using Game.Ui;

namespace Game.Tests.Ui;

public class TextAnimatorTests : GameTest
{
    readonly List<string> _told = [];
    readonly Text _text;
    readonly TextAnimator _animator;

    public TextAnimatorTests()
    {
        var place = new SceneObject("Speech", null, typeof(RectTransform));
        place.SetActive(false);
        _text = place.Add<Text>();
        _animator = place.Add<TextAnimator>();
        _animator.AnimationStarted += () => _told.Add("start");
        _animator.AnimationFinished += () => _told.Add("end");
    }

    void Show(string text)
    {
        _text.Content = text;
        _text.SceneObject.SetActive(true);
    }

    float Width(int letter) => _text.Vertices[letter * 4 + 2].X - _text.Vertices[letter * 4].X;

    [Fact]
    public void Letters_grow_one_after_the_other()
    {
        Time.Scale = 0;
        Show("Abba");
        GameLoop.Play(0.06);
        Assert.True(Width(0) > Width(1) && Width(1) > Width(2) && Width(2) >= Width(3) && Width(3) >= 0);
        GameLoop.Play(0.2);
        Assert.Equal(["start", "end"], _told);
        Assert.Equal(Width(1), Width(2), 1e-3f);
    }

    [Fact]
    public void Letters_go_to_their_new_places_when_the_bubble_grows_meanwhile()
    {
        _text.Area.SetWidth(60);
        Show("Abba bba");
        GameLoop.Play(0.05);
        _text.Area.SetWidth(600);
        GameLoop.Play(0.5);
        Assert.Equal(_text.Vertices[0].Y, _text.Vertices[^4].Y, 1e-3f);
    }

    [Theory]
    [InlineData("ab cd", 5)]
    [InlineData("a. cd", 5)]
    [InlineData("a! cd", 13)]
    [InlineData("a... cd", 18)]
    [InlineData("a… cd", 16)]
    [InlineData("", 0)]
    public void The_end_of_a_sentence_takes_its_time(string text, int units)
    {
        Show(text);
        double seconds = units == 0 ? 0 : units * 0.023 + 0.077;
        if (units > 0)
            GameLoop.Play(seconds - 0.01, 0.001);
        Assert.Equal(units > 0, _animator.IsPlaying);
        GameLoop.Play(0.02, 0.001);
        Assert.False(_animator.IsPlaying);
    }

    [Fact]
    public void Skipping_shows_everything_with_the_next_frame()
    {
        Show("A long speech");
        GameLoop.Tick(0.02);
        _animator.Skip();
        GameLoop.Tick(0.02);
        Assert.Equal(["start", "end"], _told);
        Assert.True(Width(3) > 1);
    }

    [Fact]
    public void Another_text_ends_the_reveal_and_begins_its_own()
    {
        Show("One");
        GameLoop.Tick(0.02);
        _text.Content = "Another";
        GameLoop.Tick(0.02);
        Assert.Equal(["start", "end", "start"], _told);
        _text.SceneObject.DestroyNow();
        Assert.Equal(["start", "end", "start", "end"], _told);
    }
}
