using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class TweenToolsTests : ToolkitTest
{
    readonly List<string> _heard = [];
    readonly EditableSequence _sequence = new();

    [Theory]
    [InlineData(Ease.InQuad, Ease.OutQuad)]
    [InlineData(Ease.OutBounce, Ease.InBounce)]
    [InlineData(Ease.InFlash, Ease.OutFlash)]
    [InlineData(Ease.InSine, Ease.OutSine)]
    [InlineData(Ease.InOutBack, Ease.InOutBack)]
    [InlineData(Ease.InOutBounce, Ease.InOutBounce)]
    [InlineData(Ease.Flash, Ease.Flash)]
    [InlineData(Ease.Linear, Ease.Linear)]
    [InlineData(Ease.Unset, Ease.Unset)]
    [InlineData(Ease.InOutFlash, Ease.InOutFlash)]
    public void An_ease_turns_round_and_back(Ease ease, Ease inverse)
    {
        Assert.Equal(inverse, ease.Invert());
        Assert.Equal(ease, inverse.Invert());
    }

    [Fact]
    public void Clicking_fast_leaves_a_button_at_its_size()
    {
        var button = new SceneObject("Button").Transform;
        button.LocalScale = new Vector3(2);

        button.ClickPulse();
        GameLoop.Play(0.05);
        Assert.Equal(1.9f, button.LocalScale.X, 0.02f);
        button.ClickPulse();
        GameLoop.Play(0.5);

        Assert.Equal(new Vector3(2), button.LocalScale);
    }

    [Fact]
    public void A_pulse_in_a_sequence_takes_the_size_that_it_finds()
    {
        var button = new SceneObject("Button").Transform;
        new Sequence().Append(button.ScaleTo(3, 0.1f)).Append(button.ClickPulseInSequence());
        float smallest = 3, largest = 0;

        GameLoop.Play(0.12);
        for (int i = 0; i < 30; i++)
        {
            GameLoop.Tick(1.0 / 60);
            smallest = MathF.Min(smallest, button.LocalScale.X);
            largest = MathF.Max(largest, button.LocalScale.X);
        }

        Assert.Equal(2.85f, smallest, 0.03f);
        Assert.Equal(3, largest, 1e-4f);
        Assert.Equal(3, button.LocalScale.X, 1e-4f);
    }

    [Fact]
    public void Sequences_play_one_after_the_other()
    {
        _sequence.Append(Make("press"));
        _sequence.Append(Make("release"));

        GameLoop.Play(0.15, 0.01);
        Assert.Equal(["press"], _heard);

        GameLoop.Play(0.1, 0.01);
        Assert.Equal(["press", "release"], _heard);
        Assert.False(_sequence.IsPlaying());
    }

    [Fact]
    public void A_new_sequence_replaces_all_others()
    {
        _sequence.Stop();
        _sequence.Append(Make("press"));
        _sequence.Append(Make("release"));
        GameLoop.Tick(0.05);

        _sequence.Set(Make("disabled"));
        GameLoop.Play(1, 0.05);

        Assert.Equal(["disabled"], _heard);
    }

    [Theory]
    [InlineData(0, "release, rest")]
    [InlineData(1, "press, rest")]
    [InlineData(2, "press, release")]
    public void A_sequence_killed_from_outside_makes_way_for_the_next(int killed, string heard)
    {
        Sequence[] all = [Make("press"), Make("release"), Make("rest")];
        foreach (var sequence in all)
            _sequence.Append(sequence);

        all[killed].Kill();
        GameLoop.Play(0.5, 0.05);

        Assert.Equal(heard, string.Join(", ", _heard));
        Assert.False(_sequence.IsPlaying());
    }

    Sequence Make(string name) => _sequence.CreateSubSequence().AppendPause(0.1f).AppendCall(() => _heard.Add(name));
}
