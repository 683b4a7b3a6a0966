/*
 * Checks a switch that stays on while at least one sender holds it. Holds are counted for each
 * sender, and listeners registered on the switch collect what they hear in _heard, so the tests
 * verify the order and number of calls as well as the state. xUnit creates the class anew for each
 * test, which gives each an empty _heard.
 */
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class ManagedBooleanTests : ToolkitTest
{
    readonly ManagedBooleanValue _input;
    readonly List<bool> _heard = [];

    public ManagedBooleanTests() => _input = ManagedBooleanGroups.Get("Input");

    /// <summary>
    /// A holds twice and B once, so after one release from both, A is still holding. The listener
    /// hears only the two changes, not the five calls between them.
    /// </summary>
    [Fact]
    public void A_switch_is_on_until_the_last_hold_is_gone()
    {
        _input.Register(_heard.Add);

        _input.SetTrue("A");
        _input.SetTrue("A");
        _input.SetTrue("B");
        _input.SetFalse("A");
        _input.SetFalse("B");
        Assert.True(_input.IsTrue);
        Assert.Equal(["A"], _input.GetTrueSetters());

        _input.SetFalse("A");
        Assert.Equal([true, false], _heard);
    }

    /// <summary>
    /// Three holds normally need three releases. Either flush on the last hold or ignore on the
    /// release makes one SetFalse enough.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void Several_holds_of_a_sender_can_end_at_once(bool flush, bool ignore)
    {
        _input.SetTrue("A");
        _input.SetTrue("A");
        _input.SetTrue("A", flush);

        _input.SetFalse("A", ignore);

        Assert.False(_input.IsTrue);
    }

    [Fact]
    public void Letting_go_of_nothing_still_tells_that_the_switch_is_off()
    {
        _input.Register(_heard.Add);

        _input.SetFalse("A");

        Assert.Equal([false], _heard);
    }

    /// <summary>
    /// While a value is forced, the switch's changes do not get through; Release then passes on the
    /// current state, here true. Forcing calls the listener even if the value is the one it heard
    /// last, hence the second true.
    /// </summary>
    [Fact]
    public void A_forced_setter_hears_no_other_value()
    {
        var setter = new ManagedBoolean(_heard.Add);
        _input.Register(setter);

        setter.SetFalse("Cutscene");
        _input.SetTrue("A");
        Assert.Equal([false], _heard);

        setter.Release("Cutscene");
        Assert.Equal([false, true], _heard);

        setter.SetTrue(null);
        _input.SetFalse("A");
        Assert.Equal([false, true, true], _heard);
    }

    /// <summary>
    /// Holds with a null sender are counted too. Reset removes A but not these two, so the switch
    /// stays on, nobody is told, and two releases are needed.
    /// </summary>
    [Fact]
    public void A_reset_spares_the_hold_of_those_without_a_name()
    {
        _input.SetTrue(null);
        _input.SetTrue(null);
        _input.SetTrue("A");
        _input.Register(_heard.Add);

        _input.Reset(false);
        _input.SetFalse(null);
        Assert.True(_input.IsTrue);
        Assert.Empty(_heard);

        _input.SetFalse(null);
        Assert.Equal([false], _heard);
    }

    /// <summary>
    /// The switches live on a scene object with one child for each name, which has to outlive the
    /// loading of another scene.
    /// </summary>
    [Fact]
    public void A_name_always_means_the_same_switch()
    {
        Assert.Same(_input, ManagedBooleanGroups.Get("Input"));
        Assert.NotSame(_input, ManagedBooleanGroups.Get("Sound"));
        Assert.NotNull(ManagedBooleanGroups.Instance.SceneObject.Find("Bool Input"));

        Scenes.Load("Next");

        Assert.Same(_input, ManagedBooleanGroups.Get("Input"));
    }
}
