using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace Binding;

/// <summary>Data whose fields views can bind to.</summary>
public class BaseBindingTarget : IBindingTarget
{
    Listeners<Action> _forceUpdates;
    SceneObject? _linkedSceneObject;

    public event Action? OnForceUpdateProperties
    {
        add => _forceUpdates.Add(value);
        remove => _forceUpdates.Remove(value);
    }

    public event Action? OnLinkedSceneObjectChanged;

    /// <summary>The object that shows this data at the moment.</summary>
    public SceneObject? LinkedSceneObject
    {
        get => _linkedSceneObject;
        set
        {
            _linkedSceneObject = value;
            OnLinkedSceneObjectChanged.TryCatchCall();
        }
    }

    public void ForceUpdateProperties() => _forceUpdates.Invoke();
}
