using System.IO;
using System.Linq;
using System.Reactive.Linq;
using System.Xml.Linq;

namespace Engine.Tests;

public class TestStateTeller : StateBehaviour
{
    public string Word = "";
    public List<string> Calls { get; } = [];

    protected internal override void OnStateEnter(Animator animator, AnimatorStateInfo info, int layer) => Calls.Add($"{Word} enter");
    protected internal override void OnStateUpdate(Animator animator, AnimatorStateInfo info, int layer)
    {
        if (info.NormalizedTime >= 1)
            Calls.Add($"{Word} played");
    }

    protected internal override void OnStateExit(Animator animator, AnimatorStateInfo info, int layer)
    {
        Calls.Add($"{Word} exit");
        WhenLeft(animator);
    }

    public Action<Animator> WhenLeft { get; set; } = _ => { };
}

public sealed class AnimatorTests : EngineTest
{
    const string Window = """
        <Animator>
          <Trigger name="Show"/>
          <Trigger name="Hide"/>
          <Float name="Speed" value="1"/>
          <State name="Rest"/>
          <State name="Show" speedBy="Speed">
            <Change object="Panel" field="LocalScale" keys="0: 0.5; 0.2: 1 Linear"/>
            <TestStateTeller word="show"/>
          </State>
          <State name="Hide" tag="end">
            <Change object="Panel" field="LocalPosition.Y" keys="0: 0; 0.4: 8 Linear"/>
          </State>
          <State name="Spin" loop="true" length="0.5"/>
          <Any>
            <Go to="Show" when="Show"/>
            <Go to="Hide" when="Hide and Speed above 0.5" mix="0.1"/>
          </Any>
        </Animator>
        """;

    static Animator Make(string xml, out Transform panel)
    {
        var root = new SceneObject("window");
        panel = new SceneObject("Panel", root.Transform).Transform;
        panel.LocalPosition = new(3, 0, 0);
        var animator = root.Add<Animator>();
        animator.Controller = AnimatorReader.Read(XElement.Parse(xml), new ContentReader("animators/test"));
        return animator;
    }

    [Fact]
    public void A_trigger_takes_effect_at_once_when_stepped_by_0_seconds()
    {
        var animator = Make(Window, out var panel);
        animator.SetTrigger("Show");
        animator.Step(0);

        var state = animator.GetCurrentState();
        Assert.True(state.IsName("Show"));
        Assert.Equal((0.2f, 0f, false), (state.Length, state.NormalizedTime, animator.IsInTransition()));
        Assert.Equal(0.5f, panel.LocalScale.X);
        GameLoop.Play(0.1, 0.05);
        Assert.Equal(0.75f, panel.LocalScale.X, 3);
        GameLoop.Play(0.15, 0.05);
        Assert.True(animator.GetCurrentState().NormalizedTime >= 1);
    }

    [Fact]
    public void An_animator_replaces_states_of_the_one_it_is_like_and_adds_to_its_layers()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        var former = DataFolders.Content;
        DataFolders.Content = folder;
        File.WriteAllText(Path.Combine(folder, "door.xml"), """
            <Animator><Trigger name="Open"/><State name="Shut"><Go to="Wide" when="Open"/></State><State name="Wide"/>
              <Layer name="Bell"><State name="Still"/></Layer></Animator>
            """);
        Assets.Forget();
        var animator = Make("""
            <Animator like="door"><Trigger name="Ring"/><State name="Wide" tag="mine"/>
              <Layer name="Bell"><State name="Ringing"/><Any><Go to="Ringing" when="Ring"/></Any></Layer></Animator>
            """, out _);
        DataFolders.Content = former;
        Assets.Forget();
        Directory.Delete(folder, true);

        animator.SetTrigger("Open");
        animator.SetTrigger("Ring");
        animator.Step(0);
        Assert.Equal("mine", animator.GetCurrentState().Tag);
        Assert.True(animator.GetCurrentState(1).IsName("Ringing"));
        Assert.Empty(Errors);
    }

    public enum Moment { FixedStep, Update, FrameEnd }

    /// <summary>Equipment and staff are moved by triggers that are taken back before the next update.</summary>
    [Theory]
    [InlineData(Moment.FixedStep)]
    [InlineData(Moment.Update)]
    [InlineData(Moment.FrameEnd)]
    public void A_trigger_that_is_set_for_one_frame_is_seen_by_one_step(Moment moment)
    {
        var animator = Make(Window, out _);
        var seen = new List<bool>();
        animator.SetFloat("Speed", 0);   // nobody takes the trigger
        GameLoop.Tick(0.02);
        var stream = moment switch
        {
            Moment.FixedStep => FrameStreams.EveryFixedStep,
            Moment.Update => FrameStreams.EveryUpdate,
            _ => FrameStreams.EveryFrameEnd,
        };
        stream.Take(1).Subscribe(_ => Pulse().Forget());
        FrameStreams.EveryLateUpdate.Subscribe(_ => seen.Add(animator.GetBool("Hide")));   // as the step before it was
        for (var i = 0; i < 4; i++)
            GameLoop.Tick(0.02);
        Assert.Single(seen, true);

        async Task Pulse()
        {
            animator.SetTrigger("Hide");
            await Wait.LateUpdate();
            await Wait.Update();
            animator.ResetTrigger("Hide");
        }
    }

    [Fact]
    public void A_transition_mixes_from_what_is_seen_and_a_long_step_ends_it()
    {
        var animator = Make(Window, out var panel);
        animator.Play("Show", 0, 1);
        animator.Step(0);
        panel.LocalPosition = new(3, 4, 0);
        animator.SetTrigger("Hide");
        animator.Step(0.05f);
        Assert.True(animator.IsInTransition());
        Assert.Equal("end", animator.GetNextState().Tag);
        Assert.Equal(0.5f, animator.GetTransition().NormalizedTime, 3);
        Assert.Equal(2.5f, panel.LocalPosition.Y, 2);   // halfway between 4 and 1

        animator.Step(999);
        Assert.False(animator.IsInTransition());
        Assert.True(animator.GetCurrentState().IsName("Hide"));
        Assert.Equal(new(3, 8, 0), panel.LocalPosition);
    }

    [Fact]
    public void Conditions_and_triggers_decide_and_unknown_names_do_nothing()
    {
        var animator = Make(Window, out _);
        animator.SetFloat("Speed", 0.2f);
        animator.SetTrigger("Hide");
        animator.SetTrigger("Nobody");
        animator.Play("Nowhere");
        animator.Step(1);
        Assert.True(animator.GetCurrentState().IsName("Rest"));

        animator.SetFloat(Animator.Hash("Speed"), 0.6f);   // the trigger is still set
        animator.Step(0.2f);
        Assert.True(animator.GetCurrentState().IsName("Hide"));
        Assert.False(animator.GetBool("Hide"));
        Assert.Empty(Errors);
        Assert.Equal(["Show", "Hide", "Speed"], animator.Parameters.Select(p => p.Name));
    }

    [Fact]
    public void Code_on_a_state_is_told_of_every_entry_and_exit()
    {
        var animator = Make(Window, out _);
        var teller = animator.GetBehaviours<TestStateTeller>().Single();
        animator.Play("Show");
        animator.Play("Show");
        animator.SetTrigger("Hide");
        animator.Step(0);
        Assert.Equal(["show enter", "show exit", "show enter"], teller.Calls);
        animator.Step(0.1f);
        Assert.Equal("show exit", teller.Calls[^1]);

        animator.Play("Show");
        animator.Step(0.1f);
        animator.Step(0.1f);   // told with the step in which it reaches its end
        Assert.Equal(["show enter", "show played"], teller.Calls[^2..]);
    }

    [Theory]
    [InlineData(false, "Rest")]
    [InlineData(true, "Spin")]
    public void An_object_that_returns_begins_anew_unless_it_keeps_its_state(bool keeps, string state)
    {
        var animator = Make(Window, out _);
        animator.KeepsStateWhenInactive = keeps;
        animator.Play("Spin");
        animator.Step(1.25f);
        Assert.Equal(2.5f, animator.GetCurrentState().NormalizedTime, 3);
        animator.Enabled = false;
        animator.Enabled = true;
        Assert.True(animator.GetCurrentState().IsName("Spin"));

        animator.SceneObject.SetActive(false);
        animator.SceneObject.SetActive(true);
        Assert.True(animator.GetCurrentState().IsName(state));
    }

    public static readonly TheoryData<Action<Animator>, string> WaysToLeave = new()
    {
        { a => a.Play("Hide"), "Hide" },
        { a => a.SceneObject.SetActive(false), "Rest" },
    };

    [Theory]
    [MemberData(nameof(WaysToLeave))]
    public void Code_on_a_state_has_the_last_word_when_it_is_left(Action<Animator> leave, string state)
    {
        var animator = Make(Window, out _);
        animator.GetBehaviours<TestStateTeller>()[0].WhenLeft = leave;
        animator.Play("Show");
        animator.Play("Spin");
        Assert.True(animator.GetCurrentState().IsName(state));
    }

    [Fact]
    public void A_state_played_backwards_counts_down_to_0()
    {
        var animator = Make(Window.Replace("<State name=\"Hide\"", "<State name=\"Hide\" speed=\"-1\""), out var panel);
        animator.SetTrigger("Hide");
        animator.Step(0.2f);
        Assert.Equal(4, panel.LocalPosition.Y, 2);
        animator.Step(5);
        Assert.Equal((0f, 0f), (animator.GetCurrentState().NormalizedTime, panel.LocalPosition.Y));
    }

    [Theory]
    [InlineData("<State name='A'><Go to='B' at='1'/></State><State name='C'/>", "no state \"B\"")]
    [InlineData("<State name='A'><Go to='A' when='Wlak above 1'/></State><Float name='Walk'/>", "no parameter \"Wlak\"; near: \"Walk\"")]
    [InlineData("<State name='A'><Change field='LocalScale' keys='0 1'/></State>", "is no key")]
    public void Mistakes_in_an_animator_are_named(string content, string text)
    {
        AnimatorReader.Read(XElement.Parse($"<Animator>{content}</Animator>"), new ContentReader("animators/test"));
        Assert.Contains(text, Errors.Single());
    }
}
