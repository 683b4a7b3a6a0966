using Binding.Base;

namespace Binding;

/// <summary>A view model inside another one.</summary>
public class NestedPropertiesData : BaseBindingTarget;

public interface INestedProperty<out T> : IProperty where T : NestedPropertiesData
{
    T GetNestedPropertiesData();
}

/// <summary>Holds a view model that others can replace; it is there from the start.</summary>
public class NestedProperties<T>() : Property<T>(new T()), INestedProperty<T> where T : NestedPropertiesData, new()
{
    public T GetNestedPropertiesData() => Value;
}
