using Core.Bindings.Components;

namespace Binding;

/// <summary>
/// The base of what turns properties of many kinds into one kind of answer. Derived components are told when the
/// answer changes, not with every change of the property.
/// </summary>
public abstract class ConvertingBinding<T> : BaseBinding where T : struct, IEquatable<T>
{
    T? _storedValue;

    /// <summary>The present answer, which is there from the first call of <see cref="BaseBinding.OnValueUpdated"/> on.</summary>
    protected T Answer => _storedValue!.Value;

    /// <summary>Whether the property has given an answer yet.</summary>
    protected bool HasValue => _storedValue != null;

    public override void Bind(bool withTarget)
    {
        base.Bind(withTarget);
        if (Property is ICountOfListProperty list)
            list.OnCountChanged += OnCountChanged;
    }

    public override void Unbind(bool withTarget)
    {
        if (Property is ICountOfListProperty list)
            list.OnCountChanged -= OnCountChanged;
        base.Unbind(withTarget);
    }

    void OnCountChanged() => Refresh(true);

    public override void Refresh(bool instant)
    {
        if (IsDestroyed || Convert() is not { } value || _storedValue is { } stored && stored.Equals(value))
            return;
        _storedValue = value;
        OnValueUpdated(instant);
    }

    /// <summary>Makes an answer of the property; nothing when it is of a kind that cannot answer.</summary>
    protected abstract T? Convert();
}
