/*
 * Holds the game's real sound content against the engine: events must play without errors, and
 * each sound in the library must be used by some event. Playing works by starting and releasing
 * the instances first and then running one second of the loop for all of them together.
 */
using System.Linq;

namespace Engine.Tests;

public sealed class SoundContentTests : EngineTest
{
    [Fact]
    public void Every_event_of_the_game_reads_without_a_mistake_and_can_be_played()
    {
        Assert.True(SoundSystem.HasEvent(SoundSystem.SilentEvent));
        foreach (var description in SoundSystem.AllEvents.ToArray())
        {
            var sound = SoundSystem.CreateInstance(description.Path);
            sound.Start();
            sound.Release();
        }

        GameLoop.Play(1);
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_unknown_event_in_content_names_the_nearest()
    {
        var error = Assert.Throws<FormatException>(() => EventReference.Parse("event:/UI/Buton"));
        Assert.Contains("event:/UI/Button", error.Message);
    }

    [Fact]
    public void Every_effect_and_piece_is_played_by_an_event()
    {
        var played = SoundSystem.AllEvents.SelectMany(SoundSystem.SoundsOf).Select(sound => sound.Name);
        Assert.Empty(SoundSystem.Library.Names.Except(played));
    }
}
