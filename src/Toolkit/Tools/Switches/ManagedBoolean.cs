namespace Varnholt.Tools;

/// <summary>
/// A listener of a <see cref="ManagedBooleanValue"/>. Holders of its own can force it on or off; those who
/// force it on win.
/// </summary>
public sealed class ManagedBoolean(Action<bool>? valueSetter)
{
    readonly HashSet<object> _trueSetters = [];
    readonly HashSet<object> _falseSetters = [];

    /// <summary>Called when the listener is forced. Set by the value that it is registered with.</summary>
    public Action<ManagedBoolean>? OnBoolValueOverride;

    public Action<bool>? ValueSetter { get; } = valueSetter;

    public BooleaValueOverride ValueOverride { get; private set; }

    /// <summary>Lets a holder force the listener on.</summary>
    /// <param name="holder">Without one, all who have none count as the same.</param>
    public void SetTrue(object? holder)
    {
        holder ??= ManagedBooleanGroups.Instance;
        _falseSetters.Remove(holder);
        _trueSetters.Add(holder);
        UpdateOverrule();
    }

    /// <summary>Lets a holder force the listener off.</summary>
    /// <inheritdoc cref="SetTrue" path="/param"/>
    public void SetFalse(object? holder)
    {
        holder ??= ManagedBooleanGroups.Instance;
        _trueSetters.Remove(holder);
        _falseSetters.Add(holder);
        UpdateOverrule();
    }

    /// <summary>Lets go for a holder.</summary>
    /// <inheritdoc cref="SetTrue" path="/param"/>
    public void Release(object? holder)
    {
        holder ??= ManagedBooleanGroups.Instance;
        _trueSetters.Remove(holder);
        _falseSetters.Remove(holder);
        UpdateOverrule();
    }

    public void Reset()
    {
        _trueSetters.Clear();
        _falseSetters.Clear();
        UpdateOverrule();
    }

    /// <summary>Forces the setter without a holder, until the next one comes or goes.</summary>
    public void SetOverrule(BooleaValueOverride value)
    {
        if (value == ValueOverride)
            return;
        ValueOverride = value;
        OnBoolValueOverride?.Invoke(this);
    }

    void UpdateOverrule()
    {
        if (_trueSetters.Count > 0)
            SetOverrule(BooleaValueOverride.True);
        else
            SetOverrule(_falseSetters.Count > 0 ? BooleaValueOverride.False : BooleaValueOverride.None);
    }
}
