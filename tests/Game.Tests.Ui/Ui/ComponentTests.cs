using Engine;
using Game.Ui;

namespace Game.Tests.Ui;

/// <summary>Small parts that windows are built of.</summary>
public sealed class ComponentTests : GameTest
{
    static UIAnimationAlpha Animate(UIAnimationAlpha.AlphaStyle style, float startDelay = 0)
    {
        var o = new SceneObject("Group", null, typeof(RectTransform));
        o.SetActive(false);
        o.Add<CanvasGroup>().Alpha = 0.7f;
        var animation = o.Add<UIAnimationAlpha>();
        (animation.Style, animation.Speed, animation.StartDelay) = (style, 1, startDelay);
        o.SetActive(true);
        return animation;
    }

    [Theory]
    [InlineData(UIAnimationAlpha.AlphaStyle.Once, 0.5, 0.5)]
    [InlineData(UIAnimationAlpha.AlphaStyle.Once, 3, 0)]
    [InlineData(UIAnimationAlpha.AlphaStyle.Loop, 1.45, 0.5)]
    [InlineData(UIAnimationAlpha.AlphaStyle.PinPong, 1.5, 0.55)]
    public void Alpha_moves_at_its_speed(UIAnimationAlpha.AlphaStyle style, double seconds, float expected)
    {
        var animation = Animate(style);
        GameLoop.Play(seconds);
        Assert.Equal(expected, animation.Get<CanvasGroup>()!.Alpha, 0.07f);
    }

    [Fact]
    public void It_turns_ten_times_and_once_more_and_then_rests()
    {
        var animation = Animate(UIAnimationAlpha.AlphaStyle.PinPongWithMaxIterations);
        GameLoop.Play(9.3);
        Assert.False(animation.IsCompleted);
        GameLoop.Play(2);
        Assert.True(animation.IsCompleted);
        var alpha = animation.CurrentAlpha;
        GameLoop.Play(1);
        Assert.Equal(alpha, animation.CurrentAlpha);
    }

    [Fact]
    public void Before_its_start_it_leaves_the_object_alone()
    {
        var animation = Animate(UIAnimationAlpha.AlphaStyle.Once, startDelay: 1);
        GameLoop.Play(0.9);
        Assert.Equal(0.7f, animation.Get<CanvasGroup>()!.Alpha);
        GameLoop.Play(0.3);
        Assert.NotEqual(0.7f, animation.Get<CanvasGroup>()!.Alpha);
    }
}
