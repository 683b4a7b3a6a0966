using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>Lets the letters that the animator beside it reveals be heard: not each of them, or it would be a rattle.</summary>
[Requires(typeof(TextAnimator))]
public sealed class LetterSound : Behaviour
{
    const float Period = 0.075f;   // seconds

    public EventReference Sound;

    TextAnimator _letters = null!;
    float _wait;

    protected override void OnWake() => _letters = Get<TextAnimator>()!;

    protected override void OnUpdate()
    {
        _wait -= Time.UnscaledDelta;
        if (_wait > 0 || !_letters.IsPlaying)
            return;
        _wait = Period;
        SoundController.Instance?.Play2DSound(Sound);
    }
}
