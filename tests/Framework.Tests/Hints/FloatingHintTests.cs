/*
 * Follows single floating hints through their life: coming into view, keeping to a place or moving
 * on their own, being released and finally completing. The tests spawn a hint from a registered
 * kind, play a counted number of frames and compare position, alpha or the events that were heard.
 * Release starts the leaving, which may take some frames, while ForceComplete ends a hint at once.
 * Further tests cover text kept on the screen, moods, the hint templates that ship with the game
 * and allocations in a steady frame.
 */
using System.Linq;
using Engine;
using SVCore;

namespace Framework.Tests.Hints;

public class FloatingHintTests : HintTest
{
    [Fact]
    public void An_arrow_points_at_something_until_it_is_released()
    {
        var arrows = Manager.Register<UIFloatingHint>(new() { Template = Template<UIFloatingHint>(typeof(CanvasGroup)), Mode = FloatingAnimateModes.Custom });
        var target = new SceneObject("Target").Transform;
        // With an endless show time the arrow is still there after 600 frames, or ten seconds;
        // only Release makes it go.
        var arrow = arrows.SpawnBackgrounded(float.PositiveInfinity)!.LockTransform(target);
        PlayFrames(600);
        target.Position = new(1, 2, 0);
        // One frame is needed for the arrow to catch up with the moved target.
        PlayFrames(1);
        Assert.Equal((true, arrow.TransformToScreen(target)), (arrow.SceneObject.IsActive, arrow.Transform.Position));
        arrow.UnlockTransform();
        arrow.Release();
        PlayFrames(20);
        Assert.True(arrow.IsCompleted);
    }

    [Fact]
    public void A_hint_goes_when_its_time_is_over_also_while_the_game_stands_still()
    {
        Time.Scale = 0;
        var hint = Notes(components: typeof(CanvasGroup)).Spawn(2)!;
        var heard = new List<string>();
        hint.OnReleasing += _ => heard.Add("leaves");
        hint.OnComplete += _ => heard.Add("gone");
        // Two seconds are 120 frames. After 115 nothing has happened, after 121 the hint is
        // leaving. The Release that follows must not announce that a second time, nor
        // ForceComplete the end.
        PlayFrames(115);
        Assert.Empty(heard);
        PlayFrames(6);
        hint.Release();
        Assert.Equal(["leaves"], heard);
        PlayFrames(12);
        hint.ForceComplete();
        Assert.Equal(["leaves", "gone"], heard);
        Assert.False(hint.SceneObject.IsActive);
    }

    [Fact]
    public void Who_fails_to_listen_keeps_nobody_from_being_paid()
    {
        var hint = Notes().Spawn(0)!;
        var paid = 0;
        // The failing handler comes first on purpose: the next one must still run, the hint must
        // still be put away, and the exception must end up in the log.
        hint.OnComplete += _ => throw new InvalidOperationException("no purse");
        hint.OnComplete += _ => paid++;
        hint.ForceComplete();
        Assert.Equal((1, false), (paid, hint.SceneObject.IsActive));
        Assert.Contains("no purse", Errors.Single());
    }

    [Fact]
    public void A_hint_follows_its_place_and_fades_when_that_is_gone()
    {
        var guest = new SceneObject("Guest").Transform;
        var hint = Notes(components: typeof(CanvasGroup)).Spawn(0)!;
        // Releasing a hint that is locked to a living target does not make it fade: alpha is still
        // 1 after 30 frames. Fading begins once the guest is destroyed.
        hint.LockTransform(guest).Release();
        guest.Position = new(0, -2.5f, 0);
        PlayFrames(30);
        // The screen centre is at 540 and a world unit is 108 pixels high, so 2.5 units below it
        // lie at 540 - 270 = 270.
        Assert.Equal(270, hint.Transform.Position.Y, 0.01f);
        Assert.Equal(1, hint.Get<CanvasGroup>()!.Alpha);
        guest.SceneObject.DestroyNow();
        PlayFrames(6);
        // Six frames are 0.1 seconds, about the middle of the fade; the wide range allows for a
        // frame more or less.
        Assert.InRange(hint.Get<CanvasGroup>()!.Alpha, 0.3f, 0.7f);
        PlayFrames(10);
        Assert.True(hint.IsCompleted);
    }

    [Fact]
    public void A_punched_hint_slows_down_sideways_and_falls()
    {
        var hint = Notes().Spawn(0)!;
        hint.GetIFT<FTFallPhysics>()!.Configure(new(3, 1), friction: 0.5f, gravity: 100).Launch();
        var places = new List<Vector2>();
        for (var i = 0; i < 3; i++)
        {
            GameLoop.Tick(0.1);
            places.Add(new(hint.Transform.LocalPosition.X, hint.Transform.LocalPosition.Y));
        }
        Assert.Equal(0.3f, places[0].X, 0.001f);
        // The sideways speed has dropped from 3 to 2.9 after one step.
        Assert.Equal(0.29f, places[1].X - places[0].X, 0.001f);
        Assert.Equal(0.1f, places[0].Y, 0.001f);
        // A step moves first and then applies gravity: 1 * 0.1 up, then the speed is 1 - 100 * 0.1
        // = -9, which gives -0.9. The third step would be -1.9 but is held at -1, a speed of 10.
        Assert.Equal(-0.9f, places[1].Y - places[0].Y, 0.001f);
        Assert.Equal(-1, places[2].Y - places[1].Y, 0.001f);   // it falls no faster than that
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1920, 1080)]
    [InlineData(900, 500)]
    public void Words_stay_on_the_screen(float x, float y)
    {
        Screen.SetSize(960, 540);   // one unit of the canvas is half a pixel
        PlayFrames(1);
        var template = Template<FloatingText>();
        template.Text = new SceneObject("Text", template.Transform).Add<Text>();
        (template.Text.Wraps, template.ScreenBoundZeroPivot) = (false, template.Text.Transform);
        Manager.Register(new() { KeyType = "default", Template = template });
        var hint = (FloatingText)Manager.AddScreen("A long sentence", new(x / 2, y / 2, 0), "default")!;
        var (size, at) = (hint.Text!.GetPreferredSize() / 2, hint.Transform.Position);
        // A hint is placed by its centre, so it has to keep half its size from each edge. At x = 0
        // it moves to half its width, at 1920 to 960 less half its width.
        Assert.Equal(Math.Clamp(x / 2, size.X / 2, 960 - size.X / 2), at.X, 0.01f);
        Assert.Equal(Math.Clamp(y / 2, size.Y / 2, 540 - size.Y / 2), at.Y, 0.01f);
    }

    [Fact]
    public void Only_the_effect_of_the_mood_is_shown()
    {
        var template = Template<FloatingEmotion>();
        foreach (var mood in (string[])["Happy", "Angry"])
        {
            var effect = new SceneObject(mood, template.Transform).Add<ParticleSystem>();
            template.EmotionParticleSystems.Add(new() { Mood = mood, ParticleSystem = effect });
        }
        Manager.Register(new() { KeyType = "mood", Template = template });
        var hint = (FloatingEmotion)Manager.Spawn("mood")!;
        hint.AssignEmotion("Angry");
        Assert.Equal([false, true], hint.EmotionParticleSystems.Select(m => m.ParticleSystem!.SceneObject.ActiveSelf));
        hint.AssignEmotion("Bored");
        Assert.Equal([false, false], hint.EmotionParticleSystems.Select(m => m.ParticleSystem!.SceneObject.ActiveSelf));
        // No effect belongs to "Bored", so both are switched off, yet the emitter found last stays
        // assigned.
        Assert.Equal("Angry", hint.ShowEmitter!.Name);
    }

    /// <summary>All kinds that the game brings along: each comes, and what says something goes by itself.</summary>
    [Fact]
    public void Every_hint_of_the_game_comes_into_view_and_leaves_it()
    {
        var manager = Assets.Template("templates/framework/hints")!.Copy().Get<FloatingHintManager>()!;
        manager.Canvas = Canvas;
        PlayFrames(1);
        foreach (var kind in manager.Descriptors.Where(static kind => kind.Template is IFloatingText))
        {
            var hint = manager.AddWorld("+25", default, kind.KeyType)!;
            Assert.Same(kind, hint.Descriptor);
            PlayFrames(30);
            Assert.False(hint.IsCompleted, kind.KeyType);
            // Together 200 frames, a little over three seconds, within which each text has to
            // leave by itself.
            PlayFrames(170);
            Assert.True(hint.IsCompleted, kind.KeyType);
        }
        foreach (var template in (string[])["timer-bubble", "fly-bubble", "think-bubble", "pointer"])
        {
            var hints = manager.Register<UIFloatingHint>(new() { Template = Assets.Load<UIFloatingHint>("templates/hints/" + template), Mode = FloatingAnimateModes.Animator });
            var hint = hints.Spawn(0.5f)!;
            PlayFrames(25);
            // Half a second is 30 frames, so at frame 25 the hint is still shown. Launching its
            // entrance again must not start it from a small scale, which the next check would
            // notice.
            hint.LaunchAnimator(1);   // it is there already
            PlayFrames(1);
            Assert.True(hint.Transform.Find("Body")!.LocalScale.X > 0.9f);
            PlayFrames(35);
            Assert.True(hint.IsCompleted, template);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_steady_frame_with_hints_allocates_nothing()
    {
        var guest = new SceneObject("Guest").Transform;
        var notes = Notes(count: 20, mode: FloatingAnimateModes.Fader, components: typeof(CanvasGroup));
        for (var i = 0; i < 20; i++)
            notes.Spawn(1000)!.LockTransform(guest);
        Assert.Equal(0, AllocatedBytes(() => PlayFrames(10)));
    }
}
