using System.Reflection;
using Engine;

namespace Binding;

/// <summary>The root of a row of a <see cref="VirtualListProperty{T}"/>. It keeps one data object, which is filled for row after row.</summary>
public class VirtualListElement : Behaviour, IDataBindingTarget
{
    public virtual event Action? OnForceUpdateProperties;

    public VirtualListElementData? Data { get; private set; }

    public void Init(VirtualListElementData data)
    {
        OnDataChange(data);
        Data = data;
        data.LinkedSceneObject = SceneObject;
        OnInit();
        ForceUpdateProperties();
    }

    public void ForceUpdateProperties() => OnForceUpdateProperties?.Invoke();

    /// <inheritdoc cref="BaseListElement.OnDataChange"/>
    protected virtual void OnDataChange(VirtualListElementData newData) { }

    /// <inheritdoc cref="BaseListElement.OnInit"/>
    protected virtual void OnInit() { }

    /// <summary>For the button of the row.</summary>
    public virtual void ButtonClickHandler() => Data!.ClickFromUI();

    public virtual Action? GetMethod(string name) =>
        BindingTargetFlatmap.GetMethod(this, name) ?? BindingTargetFlatmap.GetMethod(Data, name);

    public virtual IProperty? GetProperty(string name) =>
        BindingTargetFlatmap.GetProperty(this, name) ?? BindingTargetFlatmap.GetProperty(Data, name);

    public virtual bool Editor_HasProperty(string name) =>
        BindingTargetFlatmap.GetPropertyFieldInfo(Data, name) != null || Editor_GetPropertiesFlatmap().ContainsKey(name);

    /// <inheritdoc cref="BaseListElement.Editor_GetPropertiesFlatmap"/>
    public virtual IReadOnlyDictionary<string, FieldInfo> Editor_GetPropertiesFlatmap() =>
        ElementFields.With<IVirtualListProperty<VirtualListElementData>>(this, typeof(VirtualListProperty<>));
}
