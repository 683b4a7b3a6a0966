/*
 * Checks the components that drive an animator or a particle system from a property, and the one
 * that turns the end of an animation into a command. The constructor adds an animator to Place,
 * which the base class leaves switched off; Bind then assigns the property, sets the component up
 * and switches the object on. From there a test changes the property, invokes the command or
 * switches the object, and reads the outcome from the animator, the particles or a counter.
 */
using Binding;
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Bindings;

public class AnimationBindingTests : BindingTest
{
    readonly Animator _animator;

    public AnimationBindingTests()
    {
        var controller = new AnimatorController();
        controller.Parameters.AddRange([new("On", ParameterType.Bool), new("Count", ParameterType.Int), new("Size", ParameterType.Float),
            new("Go", ParameterType.Trigger), new("Stop", ParameterType.Trigger)]);
        controller.Layers.Add(new("Base"));
        // Work lasts 1 second, the number that the expected speeds and the 1.1 seconds of play
        // below depend on. Its behaviour is what the detector binding looks for.
        controller.Layers[0].States.AddRange([new("Idle"), new("Work") { Length = 1, Behaviours = { new AnimationDetectorBehaviour() } }]);
        _animator = Place.Add<Animator>();
        _animator.Controller = controller;
    }

    public static TheoryData<IProperty, string, float> Values() => new()
    {
        { new BoolProperty(true), "On", 1 },
        { new IntProperty(3), "Count", 3 },
        { new LongProperty { Value = (1L << 32) + 2 }, "Count", 2 },
        { new EnumProperty<DayOfWeek>(DayOfWeek.Friday), "Count", 5 },
        { new FloatProperty(0.5f), "Size", 0.5f },
    };

    [Theory]
    [MemberData(nameof(Values))]
    public void A_parameter_has_the_value_of_the_property_also_after_a_pause(IProperty property, string parameter, float value)
    {
        Bind<AnimatorParameterBinding>(property, b => b.Parameter = parameter);
        Assert.Equal(value, _animator.GetFloat(parameter));
        Place.SetActive(false);
        // Switching off clears the parameters, so the last assertion holds only if the binding
        // writes the value again when the object comes back.
        Assert.Equal(0, _animator.GetFloat(parameter));
        Place.SetActive(true);
        Assert.Equal(value, _animator.GetFloat(parameter));
    }

    [Fact]
    public void A_trigger_is_set_only_when_its_command_is_invoked()
    {
        var go = new CommandProperty();
        Bind<AnimatorParameterBinding>(go, b => (b.Parameter, b.ResetAllTriggersBeforeTriggering) = ("Go", true));
        // Neither a forced update nor switching the object off and on may count as an invocation.
        Target.ForceUpdateProperties();
        Place.SetActive(false);
        Place.SetActive(true);
        Assert.False(_animator.GetBool("Go"));
        _animator.SetTrigger("Stop");
        go.Invoke();
        Assert.Equal((true, false), (_animator.GetBool("Go"), _animator.GetBool("Stop")));
    }

    [Theory]
    [InlineData(0.5f, 2)]
    [InlineData(2000, 0.001f)]
    public void Every_change_plays_the_state_again(float seconds, float speed)
    {
        var anything = new ColorProperty();
        Bind<AnimatorPlayBinding>(anything, b =>
        {
            Author(b, "stateName", "Work");
            Author(b, "time", seconds);
        });
        Assert.Equal(speed, _animator.Speed);
        // Moves the state away from its beginning, so that a normalized time of 0 after the change
        // proves a restart.
        _animator.Step(0.1f);
        anything.Value = Color.Red;
        Assert.True(_animator.GetCurrentState().IsName("Work"));
        Assert.Equal(0, _animator.GetCurrentState().NormalizedTime);
    }

    [Fact]
    public void The_end_of_an_animation_invokes_a_command_once_however_often_the_object_was_switched()
    {
        var done = new CommandProperty();
        int times = 0;
        done.Subscribe(_ => times++);
        Bind<AnimatorDetectorBinding>(done, b => (b.Animator, b.DetectorTag, b.DisableAfterDetect) = (_animator, "", true));
        // The second round would count more than one call if switching the object on added another
        // subscription. DisableAfterDetect accounts for the expected false of ActiveSelf.
        for (int i = 1; i <= 2; i++)
        {
            Place.SetActive(false);
            Place.SetActive(true);
            _animator.Play("Work");
            GameLoop.Play(1.1);
            Assert.Equal((i, false), (times, Place.ActiveSelf));
        }
    }

    [Fact]
    public void A_missing_detector_is_logged()
    {
        Bind<AnimatorDetectorBinding>(new CommandProperty(), b => (b.Animator, b.DetectorTag) = (_animator, "none"));
        Assert.Equal(["Place No detector found, can't detect animation completion"], Texts);
    }

    [Fact]
    public void Particles_run_while_a_switch_is_on()
    {
        var on = new BoolProperty();
        // With PlayOnStart left on, the particles could run without the binding and the assertions
        // would prove nothing.
        Place.Add<ParticleSystem>().Main.PlayOnStart = false;
        Bind<ParticleEmissionBinding>(on);
        var particles = Place.Get<ParticleSystem>()!;
        Assert.False(particles.IsPlaying);
        on.Value = true;
        Assert.True(particles.IsPlaying);
        on.Value = false;
        Assert.False(particles.IsPlaying);
    }

    [Fact]
    public void Particles_of_a_command_start_only_when_it_is_invoked()
    {
        var burst = new CommandProperty();
        Place.Add<ParticleSystem>().Main.PlayOnStart = false;
        Bind<ParticleEmissionBinding>(burst);
        Target.ForceUpdateProperties();
        Assert.False(Place.Get<ParticleSystem>()!.IsPlaying);
        burst.Invoke();
        Assert.True(Place.Get<ParticleSystem>()!.IsPlaying);
    }
}
