/*
 * Checks that SDL's soundless driver opens a device, while an unknown driver yields null without
 * logging an error; the hint is global, so it is reset afterwards.
 */
using Engine.Mixing;
using static SDL.SDL3;

namespace Engine.Tests;

public sealed class AudioDeviceTests : EngineTest
{
    [Theory]
    [InlineData("dummy", true)]
    [InlineData("none-such", false)]
    public void A_computer_without_sound_is_no_error(string driver, bool opens)
    {
        SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, driver, SDL.SDL_HintPriority.SDL_HINT_OVERRIDE);   // a build server may name another one
        using (var device = AudioDevice.Open(new Mixer(-1)))
            Assert.Equal(opens, device != null);
        SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        Assert.Empty(Errors);
    }
}
