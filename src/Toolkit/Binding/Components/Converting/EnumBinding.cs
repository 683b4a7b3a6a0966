using Core.Bindings.Components;

namespace Binding;

/// <summary>The base of what needs a choice by its type.</summary>
public abstract class EnumBinding : BaseBinding
{
    public IEnumProperty? EnumProperty => Property as IEnumProperty;

    protected override bool IsExpectedPropertyType(IProperty? property) => property is IEnumProperty;

    protected override Type ExpectedPropertyType => typeof(IEnumProperty);
}
