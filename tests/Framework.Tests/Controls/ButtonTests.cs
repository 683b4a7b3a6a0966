/*
 * Drives an AdvancedButton with simulated pointer events and checks its clicks, its reported
 * states and the press animation on its picture. MakeButton puts the picture, a Witness, the
 * tweener and the button on one scene object, which is how they find each other. The tests then
 * alternate pointer calls with PlayFrames, because cooldown and tweening only advance with frames.
 */
using System.Linq;
using Engine;
using SVCore;

namespace Framework.Tests.Controls;

public class ButtonTests : InterfaceTest
{
    sealed class Witness : Behaviour, IButtonStateListener
    {
        public readonly List<ButtonVisualState> Seen = [];

        public void OnButtonStateChanged(ButtonVisualState state, bool instant) => Seen.Add(state);
    }

    static readonly Vector2 Middle = new(50, 50), Outside = new(500, 500);

    int _clicks;

    AdvancedButton MakeButton(float cooldown = 0)
    {
        new SceneObject("Time").Add<TimeController>();
        var picture = Place<Image>(new(0, 0, 100, 100));
        picture.SceneObject.Add<Witness>();
        picture.SceneObject.Add<ButtonClickTweener>();
        var button = picture.SceneObject.Add<AdvancedButton>();
        (button.Cooldown, button.Transition) = (cooldown, SelectableTransition.None);
        button.Clicked.Add(() => _clicks++);
        return button;
    }

    [Fact]
    public void A_button_rests_after_a_click_also_while_the_game_stands_still()
    {
        Time.Scale = 0;
        var button = MakeButton(cooldown: 0.5f);
        Click(Middle);
        // This click falls into the cooldown of the first one, so the count stays at 1.
        Click(Middle);
        Assert.Equal((1, false), (_clicks, button.Interactable));
        // The time scale is still 0 here, so the cooldown has to run on unscaled time to end.
        PlayFrames(31);
        Assert.True(button.Interactable);
        Click(Middle);
        Assert.Equal(2, _clicks);
        // Switching the object off in the middle of the second cooldown frees the button at once;
        // the frames afterwards show that no leftover wait fails.
        button.SceneObject.SetActive(false);
        Assert.True(button.Interactable);
        PlayFrames(60);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Everybody_beside_the_button_hears_of_its_state()
    {
        var witness = MakeButton().Get<Witness>()!;
        // Drops states reported during setup, so that the list starts with the pointer's arrival.
        witness.Seen.Clear();
        MoveTo(Middle);
        Press(Middle);
        MoveTo(Outside);
        Release(Outside);
        // Distinct keeps the first occurrence of each state, so repeated reports do no harm while
        // the order is still checked.
        Assert.Equal([ButtonVisualState.Highlighted, ButtonVisualState.Pressed, ButtonVisualState.Normal], witness.Seen.Distinct());
        Assert.Equal(0, _clicks);
    }

    [Fact]
    public void A_pressed_button_is_small_and_dark_and_springs_back_even_when_the_finger_left_it()
    {
        var button = MakeButton();
        var picture = button.Get<Image>()!;
        picture.Color = new(0.5f, 1, 1, 0.8f);
        Press(Middle);
        PlayFrames(5);
        Assert.Equal(0.85f, button.Transform.LocalScale.X, 0.001f);
        // Pressing multiplies red, green and blue by 0.9 and leaves alpha alone: 0.5 becomes 0.45,
        // 1 becomes 0.9, 0.8 stays.
        Assert.Equal(new(0.45f, 0.9f, 0.9f, 0.8f), picture.Color);
        // No release follows; leaving the button must be enough to bring it back.
        MoveTo(Outside);
        var largest = 0f;
        for (var i = 0; i < 50; i++)
        {
            PlayFrames(1);
            largest = Math.Max(largest, button.Transform.LocalScale.X);
        }
        Assert.InRange(largest, 1.01f, 1.1f);   // it swings a little too far first
        Assert.Equal(1, button.Transform.LocalScale.X, 0.001f);
        Assert.Equal(new(0.5f, 1, 1, 0.8f), picture.Color);
    }

    [Fact]
    public void A_colour_given_while_the_button_is_pressed_stays()
    {
        var picture = MakeButton().Get<Image>()!;
        Press(Middle);
        PlayFrames(5);
        // Set while the picture is darkened, so the release must not put back the colour
        // remembered from before the press.
        picture.Color = Color.Red;
        Release(Middle);
        PlayFrames(60);
        Assert.Equal(Color.Red, picture.Color);
        // Plays the animation without a pointer; after 3 frames it is still under way, after 60 it
        // has ended.
        picture.Get<ButtonClickTweener>()!.Click();
        PlayFrames(3);
        Assert.True(picture.Transform.LocalScale.X < 1);
        PlayFrames(60);
        Assert.Equal((Color.Red, 1f), (picture.Color, picture.Transform.LocalScale.X));
    }
}
