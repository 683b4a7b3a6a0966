using System.Collections;
using Binding;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: numbers and texts, as at the end of a day. After a while a bonus comes in.</summary>
public sealed class DayResultPage : BaseBindingBehaviourTarget
{
    readonly IntProperty _day = new(12);
    readonly StringProperty _waiter = new("Anna");
    readonly IntProperty _stars = new(2);
    readonly IntProperty _coins = new(1250);
    readonly IntProperty _guests = new(34);
    readonly LongProperty _points = new(1_480_000);
    readonly FloatProperty _mood = new(4.6f);
    readonly FloatProperty _progress = new(0.35f);
    readonly IntProperty _percent = new(35);

    protected override void OnStart() => Run(ReceiveBonus());

    IEnumerator ReceiveBonus()
    {
        yield return Pause.Seconds(2.5);
        _stars.Value = 3;
        _coins.Value += 1;   // the first change after a counter has appeared is shown at once
        yield return null;
        _coins.Value = 1900;
        _progress.Value = 0.8f;
        _percent.Value = 80;
    }
}
