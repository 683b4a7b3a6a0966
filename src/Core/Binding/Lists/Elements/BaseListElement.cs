using System.Reflection;
using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>
/// The root of the view of one list element. Bindings below it find their properties on the view itself, then on the
/// element that it shows; they look again whenever it comes to show another.
/// </summary>
public class BaseListElement : Behaviour, IDataBindingTarget, IComparable<BaseListElement>
{
    /// <summary>Bindings inside whose values change the size of the view.</summary>
    public List<BaseBinding> SizeAffectors = [];

    public virtual event Action? OnForceUpdateProperties;

    /// <summary>None until the list has given the view an element.</summary>
    public BaseListElementData? Data { get; private set; }

    public void Init(BaseListElementData data)
    {
        OnDataChange(data);
        Data = data;
        data.LinkedSceneObject = SceneObject;
        OnInit();
        ForceUpdateProperties();
    }

    public void ForceUpdateProperties() => OnForceUpdateProperties?.Invoke();

    /// <summary>The view is about to show this instead of <see cref="Data"/>.</summary>
    protected virtual void OnDataChange(BaseListElementData newData) { }

    /// <summary>The view has got its element; the bindings follow after this.</summary>
    protected virtual void OnInit() { }

    /// <summary>For the button of the view.</summary>
    public virtual void ButtonClickHandler() => Data!.ClickFromUI();

    public virtual int CompareTo(BaseListElement? other) => Comparer<BaseListElementData>.Default.Compare(Data, other?.Data);

    public virtual Action? GetMethod(string name) =>
        BindingTargetFlatmap.GetMethod(this, name) ?? BindingTargetFlatmap.GetMethod(Data, name);

    public virtual IProperty? GetProperty(string name) =>
        BindingTargetFlatmap.GetProperty(this, name) ?? BindingTargetFlatmap.GetProperty(Data, name);

    public virtual bool Editor_HasProperty(string name) =>
        BindingTargetFlatmap.GetPropertyFieldInfo(Data, name) != null || Editor_GetPropertiesFlatmap().ContainsKey(name);

    /// <summary>What can be bound below the view, found out without any element.</summary>
    public virtual IReadOnlyDictionary<string, FieldInfo> Editor_GetPropertiesFlatmap() =>
        ElementFields.With<IListProperty<BaseListElementData>>(this, typeof(ListProperty<>));
}

/// <summary>A plain view, for templates that need no code.</summary>
public class CommonListElement : BaseListElement;
