using Binding;
using Engine;

namespace Core.Bindings.Components;

/// <summary>
/// A component that shows one property of a view model. It looks for a field named <see cref="Path"/> on the binding
/// targets of its own object, then on those above, and follows what it finds. Derived components say how a value looks.
/// </summary>
public abstract class BaseBinding : Behaviour, IContentCheck
{
    /// <summary>A shared list for searches that end before anybody else can start one.</summary>
    protected static readonly List<IBindingTarget> TargetsBuffer = [];

    Action<bool>? _refresh;   // kept, since views in lists are bound anew all the time

    /// <summary>The name of the field that holds the property.</summary>
    public string Path = "";

    public IProperty? Property { get; private set; }

    protected IBindingTarget? Target { get; private set; }

    /// <summary>Whether the search is for this component's own property and not for another one that it needs.</summary>
    protected bool IsResolving { get; private set; }

    /// <summary>
    /// Whether the component is shown anew because its target has replaced the properties, and not because a value has changed.
    /// </summary>
    protected bool IsForcedUpdate { get; private set; }

    protected virtual string PropertyName => Path;

    protected override void OnWake()
    {
        if (!TryResolve())
            return;
        Bind(true);
        ShowPresentValue();
    }

    /// <summary>Shows the present value. Commands have none: they are shown when they happen.</summary>
    void ShowPresentValue()
    {
        if (Property is not ICommand)
            Refresh(true);
    }

    protected override void OnDestroy()
    {
        // After the property got lost the target was left in charge of this component.
        if (Property == null && Target != null)
            Target.OnForceUpdateProperties -= OnForceUpdate;
        Unbind(true);
    }

    public bool TryResolve()
    {
        IsResolving = true;
        try
        {
            (Target, Property) = Resolve<IProperty>(Path);
        }
        finally
        {
            IsResolving = false;
        }
        return Property != null;
    }

    /// <summary>
    /// Finds the nearest property of that name and type, with the target that has it. Finding none is an error in content.
    /// </summary>
    public (IBindingTarget? Target, T? Property) Resolve<T>(string path) where T : class, IProperty
    {
        if (path == "" && IsEmptyPathAllowed())
            return default;

        if (path != "")
        {
            for (var place = Transform; place != null; place = place.Parent)
            {
                var components = place.SceneObject.Components;
                for (int i = 0; i < components.Count; i++)
                {
                    if (components[i] is IBindingTarget target && Accept<T>(target.GetProperty(path)) is { } property)
                        return (target, property);
                }
            }
        }
        Log.Error($"[Binding] BindingTarget \"{GetType().Name}\" by path \"{path}\" \nTransform: \"{GetHierarchyPath()}\"", this);
        return default;
    }

    T? Accept<T>(IProperty? property) where T : class, IProperty =>
        property != null && (!IsResolving || IsExpectedPropertyType(property)) ? property as T : null;

    public bool IsEmptyPathAllowed() => IsEmptyPathAllowedCore();

    protected virtual bool IsEmptyPathAllowedCore() => false;

    protected virtual bool IsExpectedPropertyType(IProperty? property) => property != null;

    public virtual void Bind(bool withTarget)
    {
        if (Property == null)
            return;
        Property.OnValueChanged += _refresh ??= Refresh;
        if (withTarget && Target != null)
            Target.OnForceUpdateProperties += OnForceUpdate;
    }

    public virtual void Unbind(bool withTarget)
    {
        if (Property == null)
            return;
        Property.OnValueChanged -= _refresh;
        if (withTarget && Target != null)
            Target.OnForceUpdateProperties -= OnForceUpdate;
    }

    /// <summary>Called when the target may hold other properties than before.</summary>
    protected virtual void OnForceUpdate()
    {
        if (Property == null)
            return;
        Unbind(false);
        RefetchProperty();
        Bind(false);
        IsForcedUpdate = true;
        try
        {
            ShowPresentValue();
        }
        finally
        {
            IsForcedUpdate = false;
        }
    }

    public void RefetchProperty()
    {
        if (Target != null)
            Property = Target.GetProperty(Path);
    }

    public virtual void Refresh(bool instant)
    {
        // A change that is being announced still reaches those who were destroyed by it.
        if (Property != null && !IsDestroyed)
            OnValueUpdated(instant);
    }

    /// <summary>Shows the present value: at once when it is said so, otherwise as the component likes.</summary>
    protected virtual void OnValueUpdated(bool instant) { }

    public string GetHierarchyPath() => SceneObject.Path;

    /// <summary>The type that the property must have, as far as it can be told.</summary>
    protected virtual Type ExpectedPropertyType => typeof(IProperty);

    public virtual void CheckContent(Action<string> report)
    {
        if (Path != "" || !IsEmptyPathAllowed())
            BindingCheck.Property(this, Path, ExpectedPropertyType, report);
    }
}

/// <summary>A component that can show properties of one type only; others of the same name are passed over.</summary>
public abstract class BaseBinding<T> : BaseBinding where T : class, IProperty
{
    public T? TypedProperty => Property as T;

    protected override bool IsExpectedPropertyType(IProperty? property) => property is T;

    protected override Type ExpectedPropertyType => typeof(T);
}
