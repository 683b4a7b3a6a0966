using System.Collections;
using Binding;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: figures, animators, particles and spoken texts, as when somebody joins the staff.</summary>
public sealed class StaffPage : BaseBindingBehaviourTarget
{
    enum Act { Stand, Run, Win }

    static readonly string[] _lines =
    [
        "Hello! I'm the new waiter... Where are the guests?",
        "I run from table to table all day!",
        "Hurray! I got the job!",
    ];

    readonly EnumProperty<Act> _act = new();
    readonly IntProperty _outfit = new(1);
    readonly StringProperty _speech = new(_lines[0]);
    readonly CommandProperty _hire = new();
    readonly CommandIntProperty _dress = new();

    protected override void OnWake()
    {
        _hire.Subscribe(_ => Play(Act.Win));
        _dress.Subscribe(outfit => _outfit.Value = outfit);
    }

    protected override void OnStart() => Run(Introduce());

    void Play(Act act)
    {
        _act.Value = act;
        _speech.Value = _lines[(int)act];
    }

    IEnumerator Introduce()
    {
        yield return Pause.Seconds(3);
        _outfit.Value = 2;
        Play(Act.Run);
        yield return Pause.Seconds(2.5);
        _outfit.Value = 3;
        _hire.Invoke();
    }
}
