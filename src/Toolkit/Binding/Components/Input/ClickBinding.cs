using Engine;

namespace Binding;

/// <summary>
/// Lets a click anywhere on its object call a method of the nearest binding target that has it. The pointer's press and
/// release are taken too, so that they reach nobody behind.
/// </summary>
public class ClickBinding : Behaviour, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler, IContentCheck
{
    /// <summary>The name of a public method without parameters.</summary>
    public string Path = "";

    Action? _method;

    /// <summary>The method to call: the target's own, unless another one was set.</summary>
    public Action? Method { get => _method ?? Target?.GetMethod(Path); set => _method = value; }

    /// <summary>The target that answered for the method.</summary>
    public IBindingTarget? Target { get; set; }

    protected override void OnWake() => Target = BindingMethods.FindTarget(Transform, Path);

    public void OnPointerClick(PointerEvent e) => Method?.Invoke();

    public void OnPointerDown(PointerEvent e) { }

    public void OnPointerUp(PointerEvent e) { }

    public string GetHierarchyPath() => SceneObject.Path;

    public void CheckContent(Action<string> report) => BindingCheck.Method(this, Path, report);
}
