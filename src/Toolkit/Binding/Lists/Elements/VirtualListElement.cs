using System.Reflection;

namespace Binding;

/// <summary>
/// The view of a row of a <see cref="VirtualListProperty{T}"/>. It keeps one data object, which is filled for row after row.
/// </summary>
public class VirtualListElement : ElementView<VirtualListElementData>
{
    public override void ButtonClickHandler() => Data!.ClickFromUI();

    public override IReadOnlyDictionary<string, FieldInfo> Editor_GetPropertiesFlatmap() =>
        ElementFields.With<IVirtualListProperty<VirtualListElementData>>(this, typeof(VirtualListProperty<>));
}
