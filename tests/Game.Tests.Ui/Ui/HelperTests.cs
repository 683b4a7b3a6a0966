using Engine;
using Game.Ui;

namespace Game.Tests.Ui;

public sealed class HelperTests : GameTest
{
    [Theory]
    [InlineData(0, 0, "shown hidden ")]
    [InlineData(3, 2, "")]
    [InlineData(3, 5, "shown hidden ")]
    public void Who_is_hidden_too_soon_was_never_shown(int delay, int frames, string expected)
    {
        var o = new SceneObject("Panel");
        o.SetActive(false);
        var trigger = o.Add<ActivationEventTrigger>();
        trigger.FramesThrottle = delay;
        var told = "";
        trigger.OnEnableEvent.Add(() => told += "shown ");
        trigger.OnDisableEvent.Add(() => told += "hidden ");
        o.SetActive(true);
        for (var i = 0; i < frames; i++)
            GameLoop.Tick(0.02);
        o.SetActive(false);
        Assert.Equal(expected, told);
    }

    [Theory]
    [InlineData(FitPositionToBounds.ConstraintFlags.Left | FitPositionToBounds.ConstraintFlags.Right, -8, 9)]
    [InlineData(FitPositionToBounds.ConstraintFlags.Right | FitPositionToBounds.ConstraintFlags.Top, 8, 4.5)]
    [InlineData(FitPositionToBounds.ConstraintFlags.None, 9, 9)]
    public void An_object_stays_at_the_edge_of_the_window(FitPositionToBounds.ConstraintFlags edges, float x, float y)
    {
        Screen.SetSize(1600, 900);
        var o = new SceneObject("Sign");
        o.Transform.Position = new(9, 9, 0);
        var fit = o.Add<FitPositionToBounds>();
        (fit.Constraint, fit.InnerBounds, fit.OuterBounds) = (edges, new(-6, -4.5f, 12, 9), new(-20, -10, 40, 20));
        GameLoop.Tick(0.02);
        Screen.SetSize(1280, 720);
        Assert.Equal((x, y), (o.Transform.Position.X, o.Transform.Position.Y));
    }

    [Fact]
    public void What_is_written_on_a_mirrored_parent_stays_readable()
    {
        var parent = new SceneObject("Guest");
        parent.Transform.LocalScale = new(-1, 1, 1);
        var o = new SceneObject("Text", parent.Transform);
        o.Add<IgnoreParentFlipX>();
        o.Add<KeepLocalPosition>().LocalPosition = new(0, 1, 0);
        GameLoop.Tick(0.02);
        Assert.Equal((1, new Vector3(0, 1, 0)), (o.Transform.WorldScale.X, o.Transform.LocalPosition));
    }
}
