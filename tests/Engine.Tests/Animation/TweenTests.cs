/*
 * Plays tweens and sequences on a game loop that the tests move by hand, and checks the values
 * written, the callbacks made and the moment things stop. Tests that animate the field _value
 * build their tween mostly through To, which makes it linear and gives it the test itself as
 * target; expected values can then be worked out by hand, and Tween.Kill(this) finds the tween.
 * GameLoop.Play(seconds, step) moves time on in steps, and an exception thrown inside a callback
 * is looked for in Errors instead of at the call.
 */
using System.Threading;

namespace Engine.Tests;

public sealed class TweenTests : EngineTest
{
    float _value;

    Tween To(float to, float seconds) => Tween.Float(() => _value, v => _value = v, to, seconds).SetEase(Ease.Linear).SetTarget(this);

    /// <summary>
    /// The start value is read when the delay ends, not when the tween is made. After 0.4 s the
    /// delay still runs, so the 4 written then becomes the start; at 1.0 s the tween is half way
    /// from 4 to 10, which is 7.
    /// </summary>
    [Fact]
    public void A_tween_starts_from_what_it_finds_when_its_delay_is_over()
    {
        var done = 0;
        To(10, 1).SetDelay(0.5f).OnComplete(() => done++);
        GameLoop.Play(0.4, 0.1);
        _value = 4;
        GameLoop.Play(0.6, 0.1);
        Assert.Equal(7, _value, 3);

        GameLoop.Play(0.5, 0.1);
        Assert.Equal((10f, 1), (_value, done));
    }

    /// <summary>
    /// No ease is set here, so the default applies: 0.75 at half time, where a linear tween would
    /// give 0.5.
    /// </summary>
    [Fact]
    public void The_usual_ease_is_fast_first()
    {
        Tween.Float(() => _value, v => _value = v, 1, 1);
        GameLoop.Play(0.5, 0.1);
        Assert.Equal(0.75f, _value, 3);
    }

    /// <summary>
    /// Half of the way to 10 is 5, which a plain kill leaves and a completing kill turns into 10
    /// with one OnComplete. The third row shows that a paused tween is found by its target too.
    /// </summary>
    [Theory]
    [InlineData(false, false, 5f, 0)]
    [InlineData(true, false, 10f, 1)]
    [InlineData(false, true, 5f, 0)]
    public void Killing_by_target_leaves_it_where_it_is_or_completes_it(bool complete, bool isPaused, float value, int completed)
    {
        var done = 0;
        var tween = To(10, 1).OnComplete(() => done++);
        GameLoop.Play(0.5, 0.1);
        if (isPaused)
            tween.Pause();
        GameLoop.Tick(0);
        Assert.True(Tween.Kill(this, complete));
        // Playing a killed tween must not revive it; the second that follows would otherwise carry
        // the value on to 10.
        tween.Play();
        GameLoop.Play(1, 0.1);

        Assert.Equal(value, _value, 3);
        Assert.Equal(completed, done);
        Assert.False(Tween.Kill(this, complete));
    }

    [Fact]
    public void A_sequence_runs_its_parts_in_order_and_the_next_one_starts_without_a_gap()
    {
        var calls = "";
        // Paused at once, since it would otherwise run beside the other sequence and write the
        // same field.
        var next = new Sequence().Append(To(0, 0.2f)).Pause();
        // The parts last 0.2 + 0.2 + 0.1 = 0.5 s. The broken call must cost one entry in Errors
        // and not the rest of the sequence. The joined tween starts together with the part before
        // it, at 0.2 s, and so ends at 0.3 s, ahead of "done".
        new Sequence()
            .Append(To(1, 0.2f)).AppendCall(() => throw new InvalidOperationException("broken")).AppendCall(() => calls += $"[{_value:0.#}]").Append(To(2, 0.2f))
            .Join(Tween.Float(0, 1, 0.1f, _ => { }).OnComplete(() => calls += "joined "))
            .AppendPause(0.1f)
            .OnComplete(() =>
            {
                calls += "done";
                next.Play();
            });

        GameLoop.Play(0.5, 0.05);
        Assert.Equal(("[1]joined done", 2f), (calls, _value));
        Assert.Single(Errors);
        GameLoop.Play(0.1, 0.05);
        // Half of the 0.2 s from 2 to 0 gives 1; a start one step of 0.05 s late would give 1.5.
        Assert.Equal(1, _value, 3);
    }

    /// <summary>
    /// At 1.25 s a restarted turn is a quarter through, 2.5, while a returning one has come back
    /// from 10 to 7.5; at 2.25 s it goes forward again. The sequence splits the same line into 0 to
    /// 5 and 5 to 10, so it matches only if its parts run backwards in reverse order and start
    /// again from 0.
    /// </summary>
    [Theory]
    [InlineData(LoopKind.Restart, 0.25, 2.5f)]
    [InlineData(LoopKind.Restart, 1.25, 2.5f)]
    [InlineData(LoopKind.BackAndForth, 1.25, 7.5f)]
    [InlineData(LoopKind.BackAndForth, 2.25, 2.5f)]
    public void Turns_repeat_alone_and_in_a_sequence(LoopKind kind, double seconds, float value)
    {
        var inSequence = 0f;
        To(10, 1).SetLoops(Tween.Endless, kind);
        new Sequence()
            .Append(Tween.Float(() => inSequence, v => inSequence = v, 5, 0.5f).SetEase(Ease.Linear))
            .Append(Tween.Float(() => inSequence, v => inSequence = v, 10, 0.5f).SetEase(Ease.Linear))
            .SetLoops(Tween.Endless, kind);
        GameLoop.Play(seconds, 0.05);
        Assert.Equal(value, _value, 2);
        Assert.Equal(value, inSequence, 2);
    }

    [Fact]
    public void An_endless_part_keeps_its_sequence_alive_until_the_target_is_stopped()
    {
        var t = new SceneObject("o").Transform;
        new Sequence().Append(t.LocalMoveTo(new(4, 0, 0), 0.2f)).Join(t.ScaleTo(2, 0.1f))
            .Append(Tween.Float(0, -2, 0.5f, v => t.LocalPosition = new(4, v, 0)).SetEase(Ease.Linear).SetLoops(Tween.Endless, LoopKind.BackAndForth));
        // The endless part begins at 0.2 s. Its first turn reaches -2 after 0.5 s, and half of the
        // way back is -1.
        GameLoop.Play(0.2 + 0.75, 0.05);
        Assert.Equal(-1, t.LocalPosition.Y, 2);
        // The sequence was given no target itself; killing by the transform that its first parts
        // move must stop the whole of it, the endless part included.
        Assert.True(Tween.Kill(t));
        GameLoop.Play(0.2, 0.05);
        Assert.Equal(-1, t.LocalPosition.Y, 2);
    }

    /// <summary>
    /// The loop is not moved here: Complete alone has to write the end value, even with a duration
    /// of zero.
    /// </summary>
    [Fact]
    public void A_tween_without_length_arrives_at_once_when_completed()
    {
        To(3, 0).Complete();
        Assert.Equal(3, _value);
    }

    [Fact]
    public void Unscaled_tweens_run_while_the_game_stands_still()
    {
        Time.Scale = 0;
        var scaled = 0f;
        Tween.Float(0, 1, 0.2f, v => scaled = v);
        To(1, 0.2f).SetUnscaled();
        GameLoop.Play(0.3, 0.1);
        Assert.Equal((1f, 0f), (_value, scaled));
    }

    [Fact]
    public async Task A_token_kills_the_tween_and_cancels_who_waits()
    {
        MainThread.Enter();
        var source = new CancellationTokenSource();
        var waiting = To(10, 1).ToTask(source.Token);
        var plain = Tween.Float(0, 1, 0.1f, _ => { }).ToTask();
        // The waiting task is awaited only at the end, because the loop moves only when this
        // method plays it.
        GameLoop.Play(0.5, 0.1);
        Assert.True(plain.IsCompletedSuccessfully);
        source.Cancel();
        GameLoop.Play(0.5, 0.1);

        await Assert.ThrowsAsync<TaskCanceledException>(() => waiting);
        // Still 5 after another half second, so the token has stopped the tween and not just the
        // task.
        Assert.Equal(5, _value, 3);
        Assert.False(Tween.IsAny(this));
    }

    [Fact]
    public void Tweens_of_a_destroyed_object_end_silently()
    {
        var o = new SceneObject("o");
        new Sequence().Append(o.Transform.ScaleTo(2, 1)).SetLoops(Tween.Endless);
        o.Transform.PunchScale(new(-0.2f), 0.2f);
        GameLoop.Play(0.1, 0.1);
        o.DestroyNow();
        GameLoop.Play(0.1, 0.1);
        Assert.False(Tween.IsAny(o.Transform));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// A punch is farthest out at half time: 1 - 0.2 = 0.8 after 0.1 s. The shake stays within 5
    /// degrees of the 30 it started from. The path is a cubic curve with the end point first and
    /// then its two control points; half way, y is 0.375 * 5 + 0.375 * 5 = 3.75.
    /// </summary>
    [Fact]
    public void Punches_shakes_and_paths_end_where_they_should()
    {
        var t = new SceneObject("o").Transform;
        t.LocalAngles = new(0, 0, 30);
        t.PunchScale(new(-0.2f), 0.2f);
        t.ShakeRotation(new(0, 0, 5), 0.3f, 100, 180, fadeOut: false);
        t.MoveAlong(0.4f, new CurvePiece(new(10, 0, 0), new(0, 5, 0), new(10, 5, 0))).SetEase(Ease.Linear);
        GameLoop.Play(0.1, 0.02);
        Assert.Equal(0.8f, t.LocalScale.X, 2);
        Assert.InRange(t.LocalAngles.Z, 25, 35);
        GameLoop.Play(0.1, 0.02);
        Assert.Equal(5, t.Position.X, 1);
        Assert.Equal(3.75f, t.Position.Y, 1);
        GameLoop.Play(0.3, 0.02);
        Assert.Equal((Vector3.One, new Vector3(10, 0, 0)), (t.LocalScale, t.Position));
        Assert.Equal(30, t.LocalAngles.Z, 3);
    }

    [Fact]
    public void Every_ease_goes_from_0_to_1_and_its_out_form_mirrors_its_in_form()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0, Easing.Evaluate(ease, 0), 4);
            Assert.Equal(1, Easing.Evaluate(ease, 1), 4);
            // Guards against a jump in the middle, where in-out forms join their halves.
            Assert.InRange(Easing.Evaluate(ease, 0.501f) - Easing.Evaluate(ease, 0.499f), -0.1f, 0.1f);
        }
        // Relies on the enum listing each family as in, out, in-out; the step of 3 goes from one
        // in form to the next.
        for (var ease = Ease.InSine; ease <= Ease.InOutBounce; ease += 3)
            Assert.Equal(1 - Easing.Evaluate(ease, 0.3f), Easing.Evaluate(ease + 1, 0.7f), 4);
        Assert.Equal(32, (int)Ease.Flash);
        // An ease may overshoot between its ends, so its result must not be limited to 0 to 1.
        Assert.True(Easing.Evaluate(Ease.OutBack, 0.7f) > 1);
    }
}
