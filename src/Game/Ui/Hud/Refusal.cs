using Engine;
using SVCore;

namespace Game.Ui;

static class Refusal
{
    const float Seconds = 0.35f;

    /// <summary>Shakes a button that cannot do now what the player wants.</summary>
    public static void Refuse(this Transform button, EventReference sound)
    {
        CoreHub.SoundController.Play2DSound(sound);
        Tween.Kill(button, complete: true);
        button.ShakeRotation(new(0, 0, 12), Seconds, vibrato: 16, randomness: 0);
    }
}
