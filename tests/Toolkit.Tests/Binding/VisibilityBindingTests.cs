/*
 * Checks bindings that turn a value into visibility or a similar switch: active state, scale,
 * opacity, animator triggers, interactability and the presence of a sprite. The panel tests go
 * through BindPanel, which makes a child panel, sets the first value and binds it; they then
 * change _open and let GameLoop.Play pass time before reading the panel. The remaining tests bind
 * their own property to components on Place. A recurring rule is that a first value is shown at
 * once, while later ones move unless they are forced.
 */
using Binding;
using Engine;

namespace Toolkit.Tests.Bindings;

public class VisibilityBindingTests : BindingTest
{
    readonly BoolProperty _open = new(true);

    /// <summary>The binding sits above what it shows, as in windows.</summary>
    SceneObject BindPanel(VisibilityMode mode, bool first, Action<VisibilityBinding>? setUp = null, params Type[] parts)
    {
        // The value is set before Bind so that it is the first one the binding shows. Mode and
        // target are assigned before setUp runs, so setUp may use OverrideTarget.
        var panel = new SceneObject("Panel", Place.Transform, [typeof(RectTransform), .. parts]);
        _open.Value = first;
        Bind<VisibilityBinding>(_open, b =>
        {
            (b.Mode, b.OverrideTarget) = (mode, panel);
            setUp?.Invoke(b);
        });
        return panel;
    }

    [Fact]
    public void An_object_is_switched()
    {
        var panel = BindPanel(VisibilityMode.SceneObject, false);
        Assert.False(panel.ActiveSelf);
        _open.Value = true;
        Assert.True(panel.ActiveSelf);
    }

    [Fact]
    public void A_panel_grows_and_shrinks_in_real_time()
    {
        // With the game's time stopped, the panel can move only if the tween runs on real time.
        Time.Scale = 0;
        var panel = BindPanel(VisibilityMode.Tween, false);
        // The first value puts the scale at zero without any time passing. Being switched off is
        // checked after 0.2 seconds have played.
        Assert.Equal(Vector3.Zero, panel.Transform.LocalScale);
        GameLoop.Play(0.2);
        Assert.False(panel.ActiveSelf);

        _open.Value = true;
        // The panel has to be active from the start of growing, or the movement would not be seen.
        Assert.True(panel.ActiveSelf);
        GameLoop.Play(0.1);
        Assert.InRange(panel.Transform.LocalScale.X, 1.001f, 1.2f);   // it swings over
        GameLoop.Play(0.1);
        Assert.Equal(Vector3.One, panel.Transform.LocalScale);

        // Turned round on the way, it goes back from where it is and stays.
        _open.Value = false;
        GameLoop.Play(0.1);
        float half = panel.Transform.LocalScale.X;
        _open.Value = true;
        // No time passes between the reversal and this check, so a jump to either end would show
        // here.
        Assert.Equal(half, panel.Transform.LocalScale.X);
        // Long enough for the interrupted closing to have ended too; it must not switch the
        // reopened panel off.
        GameLoop.Play(0.3);
        Assert.Equal((true, Vector3.One), (panel.ActiveSelf, panel.Transform.LocalScale));
    }

    [Fact]
    public void An_instant_change_does_not_move()
    {
        var panel = BindPanel(VisibilityMode.Tween, true);
        // The second argument asks for an instant change: the scale is at its end before any frame
        // is played. The object itself is checked as switched off after some time, whereas opening
        // switches it on immediately.
        _open.SetValue(false, true);
        Assert.Equal(Vector3.Zero, panel.Transform.LocalScale);
        GameLoop.Play(0.2);
        Assert.False(panel.ActiveSelf);
        _open.SetValue(true, true);
        Assert.Equal((true, Vector3.One), (panel.ActiveSelf, panel.Transform.LocalScale));
    }

    [Fact]
    public void A_panel_fades_and_stays_switched_on()
    {
        var panel = BindPanel(VisibilityMode.CanvasGroupAlpha, false, null, typeof(CanvasGroup));
        var group = panel.Get<CanvasGroup>()!;
        // Opacity alone hides the panel in this mode, so the object stays active at alpha 0.
        Assert.Equal((true, 0f), (panel.ActiveSelf, group.Alpha));
        _open.Value = true;
        GameLoop.Play(0.08);
        Assert.InRange(group.Alpha, 0.1f, 0.95f);
        GameLoop.Play(0.1);
        Assert.Equal(1, group.Alpha);
    }

    [Fact]
    public void The_first_value_moves_when_asked_for()
    {
        var panel = BindPanel(VisibilityMode.Tween, true, b => b.ForceInitialTween = true);
        // Although the first value is true, the panel starts at zero and needs time to grow,
        // unlike the other modes' first values.
        Assert.Equal(Vector3.Zero, panel.Transform.LocalScale);
        GameLoop.Play(0.2);
        Assert.Equal(Vector3.One, panel.Transform.LocalScale);
    }

    [Fact]
    public void An_animator_gets_its_triggers()
    {
        var controller = ShowAndHide();
        // The animator has to exist before the first value arrives; without one the binding falls
        // back to switching the object, as the next test shows.
        var panel = BindPanel(VisibilityMode.Animator, false, b => b.OverrideTarget!.Add<Animator>().Controller = controller);
        var animator = panel.Get<Animator>()!;
        Assert.True(animator.GetCurrentState().IsName("Hide"));
        // The first value shows the end of "Hide" instead of playing it. The change to true then
        // plays "Show" from its beginning.
        Assert.True(animator.GetCurrentState().NormalizedTime >= 1);
        _open.Value = true;
        Assert.True(animator.GetCurrentState().IsName("Show"));
        Assert.True(animator.GetCurrentState().NormalizedTime < 1);
    }

    [Fact]
    public void Without_an_animator_the_object_is_switched() => Assert.False(BindPanel(VisibilityMode.Animator, false).ActiveSelf);

    static AnimatorController ShowAndHide()
    {
        var controller = new AnimatorController();
        controller.Parameters.AddRange([new("Show", ParameterType.Trigger), new("Hide", ParameterType.Trigger)]);
        var layer = new AnimatorLayerData("Base");
        layer.States.AddRange([new("Idle"), new("Show") { Length = 1 }, new("Hide") { Length = 1 }]);
        // Parameter i leads from any state to state i + 1, because "Idle" takes index 0: "Show" is
        // parameter 0 and state 1, "Hide" parameter 1 and state 2. Both lists have to keep this
        // order.
        for (int i = 0; i < 2; i++)
        {
            var transition = new AnimatorTransition { Target = layer.States[i + 1].Hash };
            transition.Conditions.Add(new(i, ConditionKind.Is, 1));
            layer.FromAny.Add(transition);
        }
        controller.Layers.Add(layer);
        return controller;
    }

    [Fact]
    public void An_opacity_is_reached_at_an_even_speed_and_reported()
    {
        var fade = new AlphaFadeProperty(1, 2);
        int finished = 0;
        fade.OnFadeFinish += () => finished++;
        var group = Place.Add<CanvasGroup>();
        var image = Place.Add<Image>();
        // Force holds during Bind, so the opacity is 1 at once and no finish is reported; the
        // count below would otherwise be higher. It is cleared again so that the next value fades.
        fade.Force = true;
        Bind<AlphaFadeBinding>(fade);
        fade.Force = false;
        Assert.Equal(1, group.Alpha);

        fade.Value = 0;
        GameLoop.Play(1);
        // From 1 to 0 takes 2 seconds, so after 1 second half is left; the tolerance allows for
        // whole frames. The image's alpha follows the group's.
        Assert.Equal(0.5f, group.Alpha, 0.02f);
        Assert.Equal(group.Alpha, image.Color.A);
        GameLoop.Play(1.1);
        Assert.Equal((0f, 1), (group.Alpha, finished));

        // A forced value arrives at once and adds nothing to the finish count.
        fade.SetForce(1);
        Assert.Equal((1f, 1), (group.Alpha, finished));
    }

    [Fact]
    public void A_fade_survives_that_its_object_is_switched_off()
    {
        var fade = new AlphaFadeProperty(1, 1);
        int finished = 0;
        fade.OnFadeFinish += () => finished++;
        var group = Place.Add<CanvasGroup>();
        Bind<AlphaFadeBinding>(fade);
        // Force is not set, so the first value is faded to as well. 0.5 and 0.6 seconds together
        // exceed the 1 second it takes, and switching off and on between them neither loses the
        // fade nor reports it twice.
        GameLoop.Play(0.5);
        Place.SetActive(false);
        Place.SetActive(true);
        GameLoop.Play(0.6);
        Assert.Equal((1f, 1), (group.Alpha, finished));

        Place.SetActive(false);
        // No frames are played while the object is off, so the value is reached and reported at
        // once.
        fade.Value = 0;
        Assert.Equal((0f, 2), (group.Alpha, finished));
    }

    [Fact]
    public void Single_switches_follow_their_property()
    {
        var lockable = new BoolProperty(false);
        var (group, button, image) = (Place.Add<CanvasGroup>(), Place.Add<Button>(), Place.Add<Image>());
        // These bindings share the path "Value" and follow the property given to Bind below. In
        // the tuple the Add on the left runs before the Get, so Get finds the new component.
        Place.Add<InteractableBinding>().Path = "Value";
        Place.Add<RaycastTargetBinding>().Path = "Value";
        (Place.Add<ComponentEnabledBinding>().Component, Place.Get<ComponentEnabledBinding>()!.Path) = (image, "Value");
        Bind<CanvasGroupAlphaBoolBinding>(lockable, b => b.AlphaOnFalse = 0.5f);
        Assert.Equal((false, false, 0.5f), (group.Interactable, group.BlocksRaycasts, group.Alpha));
        Assert.Equal((false, false, false), (button.Interactable, image.RaycastTarget, image.Enabled));
        lockable.Value = true;
        Assert.Equal((true, true, 1f), (group.Interactable, group.BlocksRaycasts, group.Alpha));
        Assert.Equal((true, true, true), (button.Interactable, image.RaycastTarget, image.Enabled));
    }

    /// <summary>
    /// The object is shown when "the sprite was found" equals onSpriteExist. A null name counts as
    /// not found, so with false it shows the object. The unknown atlas listed first does not stop
    /// the search in "ui".
    /// </summary>
    [Theory]
    [InlineData("icon-heart", true, true)]
    [InlineData("icon-heart", false, false)]
    [InlineData("icon-nothing", true, false)]
    [InlineData(null, false, true)]
    public void An_object_can_depend_on_a_picture(string? name, bool onSpriteExist, bool isShown)
    {
        Bind<VisibilityAtlasBinding>(new StringProperty(name), b => (b.Atlases, b.OnSpriteExist) = ([new("missing"), new("ui")], onSpriteExist));
        Assert.Equal(isShown, Place.ActiveSelf);
    }
}
