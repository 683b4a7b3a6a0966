using System.Collections;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: plays the effect below it again and again, and at once when it is touched.</summary>
public sealed class EffectStand : Behaviour, IPointerClickHandler
{
    [Authored] ParticleSystem? _effect = null;
    [Authored] float _firstPause = 0, _pause = 2;   // seconds

    protected override void OnEnable() => Run(Repeat());

    IEnumerator Repeat()
    {
        yield return Pause.Seconds(_firstPause);
        while (true)
        {
            _effect?.Play();
            while (_effect?.IsAlive() == true)
                yield return null;
            yield return Pause.Seconds(_pause);
        }
    }

    public void OnPointerClick(PointerEvent e)
    {
        _effect?.Stop(clear: true);
        _effect?.Play();
    }
}
