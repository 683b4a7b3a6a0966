using Engine;

namespace Binding.Base;

/// <summary>Makes the button on its object call a method of the nearest binding target that has it.</summary>
public class ActionBinding : Behaviour, IContentCheck
{
    /// <summary>The name of a public method without parameters.</summary>
    public string Path = "";

    Button? _button;

    /// <summary>The method to call, looked up anew: a row of a list may show another element since the target was found.</summary>
    protected Action? Method => Target?.GetMethod(Path);

    /// <summary>The target that answered for the method.</summary>
    protected IBindingTarget? Target { get; private set; }

    protected override void OnStart()
    {
        _button = Get<Button>();
        FindTarget();
        Bind();
    }

    protected override void OnDestroy() => Unbind();

    /// <summary>Looks for the method again, after the component has moved or the path has changed.</summary>
    public void Init() => FindTarget();

    public void FindTarget()
    {
        Target = BindingMethods.FindTarget(Transform, Path) ?? Target;
    }

    public void Bind() => _button?.Clicked.Add(Invoke);

    public void Unbind() => _button?.Clicked.Remove(Invoke);

    public virtual void OnForceUpdate()
    {
        Unbind();
        Bind();
    }

    public void Invoke() => Method?.Invoke();

    public string GetFullPath() => SceneObject.Path;

    public void CheckContent(Action<string> report)
    {
        if (Path != "" || SceneObject.ActiveSelf)   // a shared button that is not wanted is switched off
            BindingCheck.Method(this, Path, report);
    }
}
