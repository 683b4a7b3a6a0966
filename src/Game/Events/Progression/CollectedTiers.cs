using Engine;

namespace Game.Events;

/// <summary>The steps of an event whose rewards the player has taken. They are kept as a text with a 1 or a 0 for each step.</summary>
public sealed class CollectedTiers(ReactiveValue<string> flags) : IObservable<string>
{
    const char Yes = '1', No = '0';

    /// <param name="index">Counted from 0. Steps that were added later are not collected.</param>
    public bool IsCollected(int index) => Flags is { } text && index >= 0 && index < text.Length && text[index] == Yes;

    /// <summary>Notes that the rewards of a step were taken. Observers hear of it even if they had been taken before.</summary>
    public void MarkCollected(int index)
    {
        var text = (Flags ?? "").PadRight(index + 1, No).ToCharArray();
        text[index] = Yes;
        flags.SetAndNotify(new(text));
    }

    public void Clear() => flags.Value = "";

    /// <summary>Tells the steps at once, and after every change.</summary>
    public IDisposable Subscribe(IObserver<string> observer) => flags.Subscribe(observer);

    string? Flags => flags.Value;   // a damaged record may have none
}
