using System.Reflection;
using Core.Bindings.Components;

namespace Binding;

/// <summary>The view of one element of a <see cref="ListProperty{T}"/>.</summary>
public class BaseListElement : ElementView<BaseListElementData>, IComparable<BaseListElement>
{
    /// <summary>The bindings inside the view whose values change its size.</summary>
    public List<BaseBinding> SizeAffectors = [];

    public override void ButtonClickHandler() => Data!.ClickFromUI();

    public virtual int CompareTo(BaseListElement? other) => Comparer<BaseListElementData>.Default.Compare(Data, other?.Data);

    public override IReadOnlyDictionary<string, FieldInfo> Editor_GetPropertiesFlatmap() =>
        ElementFields.With<IListProperty<BaseListElementData>>(this, typeof(ListProperty<>));
}

/// <summary>A plain view, for templates that need no code.</summary>
public class CommonListElement : BaseListElement;
