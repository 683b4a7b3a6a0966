using Binding.Base;

namespace Core.Bindings.Components;

/// <summary>The base of what tells its property about its own object, so that others can find it there.</summary>
public abstract class TellingBinding<TProperty, T> : BaseBinding<TProperty> where TProperty : Property<T?> where T : class
{
    protected abstract T? Told { get; }

    protected override void OnWake()
    {
        base.OnWake();
        Tell();
    }

    protected override void OnForceUpdate()
    {
        var former = TypedProperty;
        base.OnForceUpdate();
        // The former element of a row is not shown here any more.
        if (former != null && former != TypedProperty && former.Value == Told)
            former.Value = null;
        Tell();
    }

    protected void Tell()
    {
        if (TypedProperty is { } property)
            property.Value = Told;
    }
}
