/*
 * Tests the detectors that tell when an animation state starts and finishes, and the animator
 * helpers around them. The constructor builds an animator with the states Wait (loops, length 1),
 * Eat (length 1) and Gone (no length), and subscribes `Started` and `Finished` by tag. `Play` then
 * drives time by hand, and the handlers write to `_heard`, whose order the tests compare. Time
 * moves only through `Step`, so the results do not depend on a clock.
 */
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class AnimationDetectorTests : ToolkitTest
{
    readonly Animator _animator;
    readonly List<string> _heard = [];

    public AnimationDetectorTests()
    {
        _animator = new SceneObject("Guest").Add<Animator>();
        _animator.Controller = MakeGuest();
        // Each tag belongs to one detector in `MakeGuest`; the tags are lower case while the state
        // names are not.
        foreach (string tag in new[] { "wait", "eat" })
        {
            _animator.SubscribeToFirstStartDetector(tag, Started);
            _animator.SubscribeToFinishDetectors(tag, Finished);
            _animator.SubscribeToFirstFinishDetector(tag, Finished);   // twice counts once
        }
    }

    [Fact]
    public void A_state_that_plays_through_ends_once()
    {
        // After 1.1 seconds the state has passed its length of 1 and is finished. Neither the
        // further 0.1 nor leaving it later may report the end again.
        Play("Eat", 0.5f, 0.6f, 0.1f);
        Assert.Equal(["started Eat", "finished Eat"], _heard);

        _animator.SetTrigger("Leave");
        _animator.Step(0.1f);
        Assert.Equal(2, _heard.Count);
    }

    [Fact]
    public void A_state_left_early_ends_when_it_is_left()
    {
        // 0.4 of 1 second is no end, so the finish can come only from leaving.
        Play("Eat", 0.4f);
        Assert.Equal(["started Eat"], _heard);

        _animator.SetTrigger("Leave");
        _animator.Step(0.1f);
        Assert.Equal(["started Eat", "finished Eat"], _heard);
    }

    [Fact]
    public void A_looping_state_ends_after_its_first_turn_and_tells_every_turn()
    {
        var turns = new List<int>();
        // Only Wait carries an `AnimationStartDetector`, so index 0 is that one.
        _animator.GetBehaviours<AnimationStartDetector>()[0].OnEnter += (_, _, _, turn) => turns.Add(turn);

        // The time adds up to 0.5, 1.1, 1.4, 2.1 and 2.6. Turn 0 is told on entering, turn 1 at
        // 1.1 and turn 2 at 2.1, while the finish is heard once, at 1.1.
        Play("Wait", 0.5f, 0.6f, 0.3f, 0.7f, 0.5f);

        Assert.Equal(["started Wait", "finished Wait"], _heard);
        Assert.Equal([0, 1, 2], turns);
    }

    [Theory]
    [InlineData("eat", true)]
    [InlineData("Eat", false)]
    [InlineData("", false)]
    [InlineData(null, false)]
    public void A_detector_is_found_by_its_exact_tag(string? tag, bool found)
    {
        Assert.Equal(found, _animator.GetFirstAnimationDetector(tag) != null);
        // A detector that was given no tag matches null, though looking one up by null finds
        // nothing here.
        Assert.True(new AnimationDetectorBehaviour().CompareTag(null));
    }

    [Theory]
    [InlineData("Wait", 3.5f, true)]
    [InlineData("Eat", 0.5f, true)]
    [InlineData("Eat", 1.5f, false)]
    [InlineData("Gone", 1.5f, true)]   // it has no length and so no end
    public void Only_what_came_to_its_end_no_longer_plays(string state, float seconds, bool isPlaying)
    {
        Play(state, seconds);

        Assert.Equal(isPlaying, _animator.IsPlaying(0));
    }

    [Fact]
    public void Triggers_are_forgotten_unless_the_animator_is_off()
    {
        Play("Wait", 0.1f);
        _animator.SetTrigger("Eat");
        _animator.ResetAllTriggers();
        _animator.Step(0.1f);
        // The trigger was cleared before the step, so the transition to Eat did not happen.
        Assert.True(_animator.GetCurrentState().IsName("Wait"));

        _animator.Enabled = false;
        _animator.SetTrigger("Eat");
        _animator.ResetAllTriggers();
        _animator.Step(0.1f);
        // While the animator is off the reset leaves the trigger set, and a step by hand still
        // follows it.
        Assert.True(_animator.GetCurrentState().IsName("Eat"));

        _animator.FullReset();
        Assert.True(_animator.GetCurrentState().IsName("Wait"));
        ((Animator?)null).ResetAllTriggers();
    }

    [Fact]
    public void Parameters_are_known_by_name_and_by_number()
    {
        // Names are matched with their case: "Eat" is a parameter and "eat" is not.
        Assert.True(_animator.HasParameter("Eat") && _animator.HasParameter(Animator.Hash("Eat")));
        Assert.False(_animator.HasParameter("eat") || _animator.HasParameter(0));
    }

    static AnimatorController MakeGuest()
    {
        var guest = new AnimatorController
        {
            Parameters = { new("Eat", ParameterType.Trigger), new("Leave", ParameterType.Trigger) },
            Layers =
            {
                new("Base")
                {
                    States =
                    {
                        new("Wait") { Loops = true, Length = 1, Behaviours = { new AnimationStartDetector(), Detector("wait") } },
                        new("Eat") { Length = 1, Behaviours = { Detector("eat") } },
                        new("Gone"),
                    },
                },
            },
        };
        // Pairs parameter i with state i + 1: "Eat" leads to Eat and "Leave" to Gone, from any
        // state. Reordering the parameters or the states breaks this pairing.
        for (int i = 0; i < 2; i++)
        {
            guest.Layers[0].FromAny.Add(new AnimatorTransition
            {
                Target = guest.Layers[0].States[i + 1].Hash,
                Conditions = { new(i, ConditionKind.Not, 0) },
            });
        }
        return guest;
    }

    static AnimationDetectorBehaviour Detector(string tag)
    {
        var detector = new AnimationDetectorBehaviour();
        // The field is found by the name "tag"; if that name changes, the lookup yields null and
        // the constructor of the test class fails.
        AuthoredField.Find(typeof(AnimationDetectorBehaviour), "tag")!.Set(detector, tag);
        return detector;
    }

    void Play(string state, params float[] steps)
    {
        _animator.Play(state);
        // A step of no length lets the state be entered at time 0, before the given seconds count.
        _animator.Step(0);
        foreach (float seconds in steps)
            _animator.Step(seconds);
    }

    void Started(Animator animator, AnimatorStateInfo info, int layer) => _heard.Add("started " + Name(info));

    void Finished(Animator animator, AnimatorStateInfo info, int layer) => _heard.Add("finished " + Name(info));

    /// <summary>
    /// Anything but Eat is called Wait. That is enough, because Gone has no detector and is never
    /// heard.
    /// </summary>
    static string Name(AnimatorStateInfo info) => info.IsName("Eat") ? "Eat" : "Wait";
}
