using System.Globalization;
using Core.Bindings.Components;

namespace Binding;

/// <summary>
/// The base of what picks by a whole number, bound to any property that has one. Derived components are told when the
/// number changes, not with every change of the property.
/// </summary>
public abstract class IntBinding : BaseBinding
{
    int? _storedValue;

    /// <summary>The present number. There is one from the first call of <see cref="BaseBinding.OnValueUpdated"/> on.</summary>
    public int IntValue => _storedValue!.Value;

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
        if (IsDestroyed || Convert() is not { } value || value == _storedValue)
            return;
        _storedValue = value;
        OnValueUpdated(instant);
    }

    int? Convert() => Property switch
    {
        IntProperty number => number.Value,
        StringProperty text => int.TryParse(text.Value, NumberStyles.Integer, CultureInfo.CurrentCulture, out int parsed) ? parsed : null,
        LongProperty number => unchecked((int)number.Value),
        ICountOfListProperty list => list.Count,
        IEnumProperty choice => choice.ToInt(),
        _ => null,
    };

    /// <summary>Whether the property has given a number yet.</summary>
    protected bool HasValue => _storedValue != null;
}
