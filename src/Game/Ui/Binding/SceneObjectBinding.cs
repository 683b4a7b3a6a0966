using Binding.Base;
using Core.Bindings.Components;
using Engine;

namespace Game.Ui;

/// <summary>Shows a copy of the template that the property holds. Each time the property is set there is a new copy.</summary>
public class SceneObjectBinding : BaseBinding<Property<SceneObject?>>
{
    SceneObject? _instance;

    protected override void OnValueUpdated(bool instant)
    {
        if (_instance.IsAlive())
        {
            // The old object is destroyed at the end of the frame, and this frame shall not show both.
            _instance.SetActive(false);
            _instance.Destroy();
        }
        _instance = TypedProperty!.Value?.Copy(Transform);
    }
}
