/*
 * Gives each sound test its own copy of the game's sound template with the controller on it, and
 * tells by event path whether anything is playing.
 */
using Engine;
using SVCore;

namespace Framework.Tests.Sound;

/// <summary>The game's own sound settings, without a device.</summary>
public abstract class SoundTest : FrameworkTest
{
    protected const string Menu = "event:/Music/Menu", Level = "event:/Music/Level";

    protected SoundTest() => Controller = Assets.Template("templates/framework/sound")!.Copy().Get<SoundController>()!;

    protected SoundController Controller { get; }

    protected static bool IsHeard(string path) => SoundSystem.CountPlaying(path) > 0;
}
