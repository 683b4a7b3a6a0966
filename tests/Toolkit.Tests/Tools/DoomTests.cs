/*
 * Covers delayed destruction: Doom marks a scene object or component, CancelDoom takes the mark
 * back, and GameLoop.Tick destroys what is still marked. Each test dooms, perhaps spares
 * something, ticks, and then looks at what is gone. Mark components write their label to _ended
 * from OnDestroy, which makes the order of destruction visible.
 */
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class DoomTests : ToolkitTest
{
    static readonly List<string> _ended = [];

    readonly SceneObject _object;

    public DoomTests()
    {
        _object = new SceneObject("Highlight");
        // xUnit builds a new instance for each test, but the static list outlives it and would
        // carry labels over.
        _ended.Clear();
    }

    [Fact]
    public void What_is_doomed_ends_in_the_same_frame_unless_it_is_spared()
    {
        var spared = new SceneObject("Spared");
        _object.Doom();
        _object.Doom();
        spared.Doom();

        Assert.True(spared.CancelDoom());
        // The first call already removed the mark, so there is nothing left to spare and the
        // answer is false.
        Assert.False(spared.CancelDoom());
        Assert.True(_object.IsDoomed());
        GameLoop.Tick(0.02);

        Assert.Equal((true, false), (_object.IsDestroyed, spared.IsDestroyed));
        Assert.False(_object.IsDoomed());
    }

    [Fact]
    public void Components_end_in_the_order_in_which_they_were_doomed()
    {
        var a = Add("A");
        var b = Add("B");
        var c = Add("C");
        b.Doom();
        a.Doom();
        // Dooming b again does not move it behind a; it keeps the place of its first mark, hence B
        // before A.
        b.Doom();
        c.Doom();

        Assert.True(c.CancelDoom());
        GameLoop.Tick(0.02);

        Assert.Equal(["B", "A"], _ended);
        Assert.Equal((false, false), (_object.IsDestroyed, c.IsDestroyed));
    }

    [Fact]
    public void An_object_takes_its_doomed_components_along()
    {
        Add("A").Doom();
        _object.Doom();

        GameLoop.Tick(0.02);

        // The component is due both on its own account and through its object, yet its OnDestroy
        // may run just once.
        Assert.Equal(["A"], _ended);
    }

    [Fact]
    public void What_is_doomed_by_the_end_of_another_ends_in_the_next_frame()
    {
        var next = new SceneObject("Next");
        // Then runs from OnDestroy while the doomed are being worked off, so next is marked in the
        // middle of that work and has to wait for the following tick.
        Add("A").Then = () => next.Doom();
        _object.Doom();

        GameLoop.Tick(0.02);
        Assert.False(next.IsDestroyed);

        GameLoop.Tick(0.02);
        Assert.True(next.IsDestroyed);
        Assert.Empty(Logged);
    }

    [Fact]
    public void What_is_gone_cannot_be_doomed()
    {
        var component = Add("A");
        component.Doom();
        // Ends the object at once and A with it, although A still carries its mark. The tick below
        // must not end A again, so "A" appears once.
        _object.DestroyNow();

        component.Doom();
        ((SceneObject?)null).Doom();
        GameLoop.Tick(0.02);

        Assert.False(component.IsDoomed());
        Assert.Equal(["A"], _ended);
    }

    Mark Add(string name)
    {
        var mark = _object.Add<Mark>();
        mark.Label = name;
        return mark;
    }

    sealed class Mark : Behaviour
    {
        public string Label = "";
        public Action? Then;

        protected override void OnDestroy()
        {
            _ended.Add(Label);
            Then?.Invoke();
        }
    }
}
