using System.Collections;
using Binding;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: a waiter who tells things, and numbers that count.</summary>
public sealed class TextsPage : BaseBindingBehaviourTarget
{
    static readonly string[] _lines =
    [
        "Psst... A <color=#2C7F35>green</color> bubble means full price.",
        "Coffee first, waffles later!",
        "What? Table four has waited for <size=130%>ten</size> minutes?!",
    ];

    readonly StringProperty _speech = new(_lines[0]);
    readonly IntProperty _coins = new(1250);
    readonly CommandProperty _goOn = new();
    int _line;

    protected override void OnWake() => _goOn.Subscribe(_ => GoOn());

    protected override void OnStart() => Run(Talk());

    void GoOn()
    {
        _line = (_line + 1) % _lines.Length;
        _speech.Value = _lines[_line];
        _coins.Value += 385;
    }

    IEnumerator Talk()
    {
        while (true)
        {
            yield return Pause.UnscaledSeconds(4);
            GoOn();
        }
    }
}
