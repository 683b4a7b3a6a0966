using System.Collections;
using Binding;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: the ways in which parts of a window come and go. They do so by themselves, and with the button.</summary>
public sealed class NewsPage : BaseBindingBehaviourTarget
{
    readonly BoolProperty _isOpen = new(true);
    readonly CommandProperty _toggle = new();
    readonly StringProperty _action = new("HIDE");
    readonly AlphaFadeProperty _light = new(1, 0.8f);

    protected override void OnWake() => _toggle.Subscribe(_ => Toggle());

    protected override void OnStart() => Run(ComeAndGo());

    void Toggle()
    {
        _isOpen.Value = !_isOpen.Value;
        _action.Value = _isOpen.Value ? "HIDE" : "SHOW";
        _light.Value = _isOpen.Value ? 1 : 0.15f;
    }

    IEnumerator ComeAndGo()
    {
        while (true)
        {
            yield return Pause.Seconds(_isOpen.Value ? 2 : 1);
            Toggle();
        }
    }
}
