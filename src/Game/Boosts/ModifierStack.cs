using System.Reactive;
using Engine;

namespace Game.Boosts;

/// <summary>
/// The modifiers of one number, in the order in which they act. Tells every change; each subscriber hears from it once at the
/// beginning.
/// </summary>
public sealed class ModifierStack : IObservable<Unit>
{
    readonly List<IModifier> _modifiers = [];
    readonly Dictionary<IModifier, IDisposable> _own = [];   // modifiers that tell their changes themselves
    readonly Emitter<Unit> _changes = new();

    public bool IsEmpty => _modifiers.Count == 0;

    /// <summary>Adds a modifier. False when it is there already.</summary>
    public bool Add(IModifier modifier)
    {
        if (_modifiers.Contains(modifier))
            return false;
        var next = _modifiers.FindIndex(known => known.Priority > modifier.Priority);
        _modifiers.Insert(next < 0 ? _modifiers.Count : next, modifier);
        if (modifier is IObservable<Unit> changing)
            _own[modifier] = changing.Subscribe(_changes.OnNext);
        _changes.OnNext(Unit.Default);
        return true;
    }

    public bool Remove(IModifier modifier)
    {
        if (_own.Remove(modifier, out var subscription))
            subscription.Dispose();
        if (!_modifiers.Remove(modifier))
            return false;
        _changes.OnNext(Unit.Default);
        return true;
    }

    /// <summary>Removes all modifiers without telling anybody.</summary>
    public void Clear()
    {
        foreach (var subscription in _own.Values)
            subscription.Dispose();
        _own.Clear();
        _modifiers.Clear();
    }

    public double Apply(double value)
    {
        foreach (var modifier in _modifiers)
            value = modifier.Apply(value);
        return value;
    }

    public float Apply(float value) => (float)Apply((double)value);

    /// <summary>Applies the modifiers and rounds to the nearest whole number, halves to the even one.</summary>
    public int Apply(int value) => checked((int)Math.Round(Apply((double)value), MidpointRounding.ToEven));

    public IDisposable Subscribe(IObserver<Unit> observer)
    {
        var subscription = _changes.Subscribe(observer);
        observer.OnNext(Unit.Default);
        return subscription;
    }
}
