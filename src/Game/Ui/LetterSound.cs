using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>Lets the letters that the animator beside it reveals be heard, about one a word: each of them would be a rattle.</summary>
[Requires(typeof(TextAnimator))]
public sealed class LetterSound : Behaviour
{
    const int LettersPerSound = 5;

    public EventReference Sound;

    TextAnimator _letters = null!;
    int _heard;

    protected override void OnWake() => _letters = Get<TextAnimator>()!;

    protected override void OnUpdate()
    {
        var shown = _letters.IsPlaying ? _letters.Shown : 0;
        if (shown / LettersPerSound > _heard / LettersPerSound)
            SoundController.Instance?.Play2DSound(Sound);
        _heard = shown;
    }
}
