using System.Reflection;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>
/// The root of the view of one row of a list. Bindings below it find their properties on the view itself, then on the
/// data that it shows; they look again whenever it comes to show other data.
/// </summary>
public abstract class ElementView<TData> : Behaviour, IDataBindingTarget where TData : BaseBindingTarget
{
    Listeners<Action> _forceUpdates;

    public virtual event Action? OnForceUpdateProperties
    {
        add => _forceUpdates.Add(value);
        remove => _forceUpdates.Remove(value);
    }

    /// <summary>The data that the view shows; none until the list has given it something.</summary>
    public TData? Data { get; private set; }

    public void Init(TData data)
    {
        OnDataChange(data);
        if (Data != data)
            Leave();
        Data = data;
        data.LinkedSceneObject = SceneObject;
        OnInit();
        ForceUpdateProperties();
    }

    /// <summary>Notes that the view is not where its data can be found any more.</summary>
    internal void Leave()
    {
        if (Data != null && Data.LinkedSceneObject == SceneObject)
            Data.LinkedSceneObject = null;
    }

    protected override void OnDestroy() => Leave();

    public void ForceUpdateProperties() => _forceUpdates.Invoke();

    /// <summary>Called when the view is about to show other data instead of <see cref="Data"/>.</summary>
    protected virtual void OnDataChange(TData newData) { }

    /// <summary>Called when the view has got its data; the bindings follow after this.</summary>
    protected virtual void OnInit() { }

    /// <summary>Called by the button of the view.</summary>
    public abstract void ButtonClickHandler();

    public virtual Action? GetMethod(string name) =>
        BindingTargetFlatmap.GetMethod(this, name) ?? BindingTargetFlatmap.GetMethod(Data, name);

    public virtual IProperty? GetProperty(string name) =>
        BindingTargetFlatmap.GetProperty(this, name) ?? BindingTargetFlatmap.GetProperty(Data, name);

    public virtual bool Editor_HasProperty(string name) =>
        BindingTargetFlatmap.GetPropertyFieldInfo(Data, name) != null || Editor_GetPropertiesFlatmap().ContainsKey(name);

    /// <summary>The fields that can be bound below the view, found out without any data.</summary>
    public abstract IReadOnlyDictionary<string, FieldInfo> Editor_GetPropertiesFlatmap();
}
