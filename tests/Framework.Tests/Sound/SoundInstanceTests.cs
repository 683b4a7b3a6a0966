/*
 * Checks how single sounds are tied to the objects that use them: instances made by a group, the
 * click of a button and the noise of particles. Sounds are started through a group or by sending
 * pointer and submit events, frames are played so that changes take effect, and IsHeard or
 * IsPlaying tells the result. A group owns its instances, so disposing it silences them for good.
 */
using Engine;
using SVCore;

namespace Framework.Tests.Sound;

public class SoundInstanceTests : SoundTest
{
    const string Loop = "event:/Equipment/Coffee";

    /// <summary>
    /// An existing path is kept, a missing one gives way to the fallback, and when both are missing
    /// the Void event is the last resort.
    /// </summary>
    [Theory]
    [InlineData(Loop, Menu, Loop)]
    [InlineData("event:/Nowhere", Menu, Menu)]
    [InlineData("event:/Nowhere", "event:/Neither", "event:/Void")]
    public void A_missing_sound_is_replaced_by_a_silent_one(string path, string fallback, string found) =>
        Assert.Equal(found, SoundInstanceGroup.ResolveEventPath(path, fallback));

    [Fact]
    public void A_view_steers_its_sound_and_takes_it_along_when_it_goes()
    {
        var group = new SoundInstanceGroup();
        var sound = group.CreateInstance(new EventReference(Loop))!;
        // The index follows the order in which parameters are added.
        var (stop, missing) = (sound.AddParameter("Stop"), sound.AddParameter("Colour"));
        Assert.Equal((0, 1), (stop.Index, missing.Index));
        sound.SetPlaying(true);
        sound.SetPlaying(true);
        PlayFrames(5);
        Assert.True(sound.IsPlaying);

        missing.SetValue(1);
        // The parameter alone ends the sound within a frame, although SetPlaying(true) was not
        // taken back.
        stop.SetValue(1);
        PlayFrames(1);
        Assert.Equal(1, sound.GetParameter("Stop"));
        Assert.False(sound.IsPlaying);

        sound.Start();
        group.CreateInstance(default(EventReference))!.Start();
        // Disposing twice must do no harm, and a sound of the group that is started afterwards has
        // to stay silent.
        group.Dispose();
        group.Dispose();
        Assert.False(IsHeard(Loop) || IsHeard("event:/Void"));
        Assert.Null(group.CreateInstance(new EventReference("event:/Nowhere")));
        sound.Start();
        Assert.False(sound.IsPlaying);
    }

    [Fact]
    public void A_button_is_heard_and_announced_by_pointer_and_by_key()
    {
        var clicks = 0;
        CoreHub.Events.OnButtonClicked.AddListener(() => { clicks++; });
        var button = Assets.Template("templates/parts/button")!.Copy().Get<Button>()!;
        Click(button, PointerButton.Right);
        Assert.Equal(0, clicks);

        // A left click and a submit count one each, which makes 2; the right click before and the
        // click on the disabled button later add nothing.
        Click(button, PointerButton.Left);
        EventDispatch.Send<ISubmitHandler, int>(button.SceneObject, 0, static (handler, _) => handler.OnSubmit());
        Assert.Equal(2, clicks);
        Assert.True(IsHeard("event:/UI/Button"));

        button.Interactable = false;
        Click(button, PointerButton.Left);
        Assert.Equal(2, clicks);
    }

    static void Click(Button button, PointerButton which) =>
        EventDispatch.Send<IPointerClickHandler, PointerEvent>(button.SceneObject, new() { Button = which }, static (handler, e) => handler.OnPointerClick(e));

    [Theory]
    [InlineData("no more particles", true)]
    [InlineData("switched off", true)]
    [InlineData("switched off", false)]
    [InlineData("destroyed", false)]
    public void Particles_are_heard_while_there_are_any(string end, bool stopOnDisable)
    {
        var burst = new SceneObject("Burst");
        var particles = burst.Add<ParticleSystem>();
        // Particles must be gone before the component is added, or the silence checked below would
        // not hold.
        particles.Stop(clear: true);
        var sound = burst.Add<PlaySoundOnEmission>();
        (sound.Sound, sound.StopOnDisable) = (new(Loop), stopOnDisable);
        PlayFrames(2);
        Assert.False(IsHeard(Loop));

        particles.Emit(3);
        PlayFrames(2);
        Assert.True(IsHeard(Loop));
        if (end == "destroyed")
            burst.Destroy();
        else if (end == "switched off")
            burst.SetActive(false);
        else
            particles.Clear();
        PlayFrames(2);
        // Half a second is left for the sound to end. It falls silent even with StopOnDisable off,
        // whether the object is switched off or destroyed.
        GameLoop.Play(0.5);
        Assert.False(IsHeard(Loop));
    }
}
