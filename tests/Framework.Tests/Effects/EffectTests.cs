/*
 * Checks four interface behaviours on small scenes built by each test: a spoken line, a pulsing
 * colour, a layout of elements and the switching of elements by group. The tests add the component
 * in question, set it going by hand through the game loop, by switching its object on or by a
 * direct call, and then read back plain values such as alpha, position or a flag.
 */
using System.Linq;
using Engine;
using SVCore;

namespace Framework.Tests.Effects;

public sealed class EffectTests : InterfaceTest
{
    [Fact]
    public void The_narrator_speaks_for_his_time_also_in_a_pause()
    {
        Time.Scale = 0;
        var panel = Place<CanvasGroup>(default);
        var text = Place<Text>(default, panel.Transform);
        var voice = panel.SceneObject.Add<GodVoice>();
        var group = voice.Get<CanvasGroup>()!;
        group.Alpha = 0;
        PlayFrames(2);
        Assert.False(voice.Enabled);

        voice.Show("Hurry!", 2);
        // At scale 0 the line can only pass by unscaled time. The spans add up to 0.35, 1.95 and
        // 2.4 seconds: fully visible, still so just short of the 2 seconds asked for, then faded
        // and disabled.
        GameLoop.Play(0.35);
        Assert.Equal(("Hurry!", 1f), (text.Content, group.Alpha));
        GameLoop.Play(1.6);
        Assert.Equal(1, group.Alpha);
        GameLoop.Play(0.45);
        Assert.Equal((0f, false), (group.Alpha, voice.Enabled));
    }

    [Fact]
    public void A_shine_comes_and_goes_in_its_rhythm()
    {
        var image = Place<Image>(default);
        var shine = image.SceneObject.Add<ColorShine>();
        var alphas = new List<float>();
        // The spans add up, so alpha is read at about 1.85, 4.2, 5.45, 8.45 and 12.2 seconds: half
        // risen, full, half gone, dark and half risen again.
        foreach (var seconds in (double[])[3.7 / 2, 3.7 / 2 + 0.5, 1.25, 3, 3.75])
        {
            GameLoop.Play(seconds);
            alphas.Add(MathF.Round(image.Color.A, 1));
        }
        Assert.Equal([0.5f, 1, 0.5f, 0, 0.5f], alphas);

        shine.Enabled = false;
        shine.Enabled = true;
        Assert.Equal(0, image.Color.A);
    }

    /// <summary>
    /// Four elements of 100 with two borders of 20 need 440 of the 500 units and fit in a line.
    /// Five need 540, so the secondary formation takes over.
    /// </summary>
    [Theory]
    [InlineData(4, FormationKind.Line, "20 120 220 320")]
    [InlineData(5, FormationKind.EdgesHorizontal, "20 120 - 280 380")]
    [InlineData(5, FormationKind.EdgesVertical, "20 20 - 380 380")]
    public void Elements_stand_in_a_line_or_at_the_edges(int count, FormationKind otherwise, string places)
    {
        var panel = Place<RectTransform>(new(0, 0, 500, 300));
        for (var i = 0; i < count; i++)
            Place<RectTransform>(new(-1, 0, 1, 1), panel);
        panel.SceneObject.SetActive(false);
        var formation = panel.SceneObject.Add<AutoLayoutFormation>();
        (formation.SecondaryFormation, formation.BorderLeftRight, formation.BorderBottom, formation.ElementSize) = (otherwise, new(20), 7, new(100, 50));
        panel.SceneObject.SetActive(true);

        var elements = Enumerable.Range(0, count).Select(i => (RectTransform)panel.GetChild(i)).ToList();
        // A dash stands for an X below zero, as with the middle one of five, which belongs to
        // neither edge.
        Assert.Equal(places, string.Join(" ", elements.Select(e => e.AnchoredPosition.X < 0 ? "-" : $"{e.AnchoredPosition.X}")));
        Assert.All(elements, element => Assert.Equal(new(100, 50), element.Rect.Size));
        // The second row stands on the first: border 7 plus height 50 gives 57.
        if (otherwise == FormationKind.EdgesVertical)
            Assert.Equal((57, 57), (elements[1].AnchoredPosition.Y, elements[3].AnchoredPosition.Y));
    }

    sealed class Lamp : Behaviour, IManualAnimatedElement
    {
        /// <summary>
        /// The length of the name is the group, so "a" and "b" are in group 1 and "cc" is in group
        /// 2.
        /// </summary>
        public int GroupId => Name.Length;
        public bool IsLit { get; private set; }

        public void Show() => IsLit = true;

        public void Hide() => IsLit = false;
    }

    [Fact]
    public void Groups_of_elements_are_switched_by_their_number()
    {
        var (a, b, c) = (new SceneObject("a").Add<Lamp>(), new SceneObject("b").Add<Lamp>(), new SceneObject("cc").Add<Lamp>());
        var board = new SceneObject("Board");
        board.SetActive(false);
        var animator = board.Add<UIManualAnimator>();
        // The board itself is in the list without a Lamp, so the animator has to pass over objects
        // that cannot be switched.
        AuthoredField.Find(typeof(UIManualAnimator), "elements")!.Set(animator, new List<SceneObject> { a.SceneObject, b.SceneObject, board, c.SceneObject });
        board.SetActive(true);

        animator.ShowManually(1);
        animator.ShowManually(9);
        Assert.Equal((true, true, false), (a.IsLit, b.IsLit, c.IsLit));
        animator.HideManually(1);
        Assert.False(a.IsLit);
    }
}
