using Engine;

namespace Varnholt.Tools;

/// <summary>
/// A switch that many can hold on at the same time: it is on while at least one does. A sender lets go as often
/// as it took hold.
/// </summary>
/// <param name="holder">Stands for senders that give no name.</param>
public sealed class ManagedBooleanValue(SceneObject holder)
{
    readonly Dictionary<object, int> _trueSetters = [];
    readonly List<ManagedBoolean> _managedBooleans = [];

    public bool IsTrue => _trueSetters.Count > 0;

    /// <summary>The senders that hold the switch on now.</summary>
    public IEnumerable<object> GetTrueSetters()
    {
        foreach (var (sender, _) in _trueSetters)
            yield return sender;
    }

    /// <summary>Adds a setter, which hears the next change, not the present value.</summary>
    public ManagedBooleanValue Register(Action<bool> setter) => Register(new ManagedBoolean(setter));

    /// <summary>Adds a setter, which hears the next change; one that is forced hears at once what it is forced to.</summary>
    public ManagedBooleanValue Register(ManagedBoolean setter)
    {
        setter.OnBoolValueOverride = ApplyBoolOverride;
        _managedBooleans.Add(setter);
        if (setter.ValueOverride != BooleaValueOverride.None)
            ApplyBoolOverride(setter);
        return this;
    }

    public ManagedBooleanValue Unregister(ManagedBoolean setter)
    {
        setter.OnBoolValueOverride = null;
        _managedBooleans.Remove(setter);
        return this;
    }

    /// <summary>Lets a sender hold the switch on.</summary>
    /// <param name="flushRefCounter">Makes this the sender's only hold, however many it had.</param>
    public void SetTrue(object? sender, bool flushRefCounter = false)
    {
        bool wasTrue = IsTrue;
        sender ??= holder;
        _trueSetters[sender] = flushRefCounter ? 1 : _trueSetters.GetValueOrDefault(sender) + 1;
        if (!wasTrue)
            Tell(true, BooleaValueOverride.False);
    }

    /// <summary>Lets go once for a sender. While the switch is off every call tells the setters so, also when nothing changed.</summary>
    /// <param name="ignoreRefCounter">Lets go of all holds of the sender.</param>
    public void SetFalse(object? sender, bool ignoreRefCounter = false)
    {
        sender ??= holder;
        if (_trueSetters.TryGetValue(sender, out int holds))
        {
            if (ignoreRefCounter || holds <= 1)
                _trueSetters.Remove(sender);
            else
                _trueSetters[sender] = holds - 1;
        }
        if (!IsTrue)
            Tell(false, BooleaValueOverride.True);
    }

    /// <summary>Lets go for everybody but those who gave no name: while they hold the switch, it stays on.</summary>
    /// <param name="keepDefault">Changes nothing: their hold is kept in any case.</param>
    public void Reset(bool keepDefault)
    {
        bool isHeldByDefault = _trueSetters.TryGetValue(holder, out int holds);
        _trueSetters.Clear();
        if (isHeldByDefault)
            _trueSetters.Add(holder, holds);
        else
            SetFalse(null);
    }

    void Tell(bool value, BooleaValueOverride deaf)
    {
        foreach (var setter in _managedBooleans)
        {
            if (setter.ValueOverride != deaf)
                setter.ValueSetter?.Invoke(value);
        }
    }

    void ApplyBoolOverride(ManagedBoolean setter) => setter.ValueSetter?.Invoke(setter.ValueOverride switch
    {
        BooleaValueOverride.True => true,
        BooleaValueOverride.False => false,
        _ => IsTrue,
    });
}
