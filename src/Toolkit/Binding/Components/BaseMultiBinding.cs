using System.Linq;
using Binding;
using Engine;
using Varnholt.Tools;

namespace Core.Bindings.Components;

/// <summary>
/// A component that shows several properties together. Each path is answered by the nearest target that has it,
/// where only the first target of a scene object is asked.
/// </summary>
public abstract class BaseMultiBinding : Behaviour, IContentCheck
{
    /// <summary>The names of the fields that hold the properties.</summary>
    public List<string> Paths = [];

    readonly List<IBindingTarget> _targets = [];   // any of them may replace its properties
    Action<bool>?[] _handlers = [];

    /// <summary>The property of each path; empty where nothing was found.</summary>
    protected IProperty?[] Properties { get; private set; } = [];

    /// <summary>The target that was asked last.</summary>
    protected IBindingTarget? Target { get; private set; }

    protected IReadOnlyCollection<string> PropertyNames => Paths;

    protected override void OnWake()
    {
        ResolvePaths();
        BindAll();
        PushAll();
    }

    protected override void OnDestroy() => UnbindAll();

    public void ResolvePaths()
    {
        Properties = new IProperty?[Paths.Count];
        _handlers = new Action<bool>?[Paths.Count];
        if (Paths.Count == 0)
            return;

        _targets.Clear();
        var found = StringTools.GetTempPreallocatedHashSet();
        for (var place = Transform; place != null && Array.IndexOf(Properties, null) >= 0; place = place.Parent)
        {
            if (place.SceneObject.Get<IBindingTarget>() is not { } target)
                continue;
            Target = target;
            _targets.Add(target);
            for (int i = 0; i < Paths.Count; i++)
            {
                if (!found.Contains(Paths[i]) && target.GetProperty(Paths[i]) is { } property)
                {
                    Properties[i] = property;
                    found.Add(Paths[i]);
                }
            }
        }
        ReportMissing();
    }

    void ReportMissing()
    {
        if (Array.IndexOf(Properties, null) < 0)
            return;
        var missing = Paths.Where((_, i) => Properties[i] == null);
        Log.Error($"[Binding] {GetType().Name}: no property, or one named twice: \"{string.Join("\", \"", missing)}\"\n"
            + $"Transform: \"{GetHierarchyPath()}\"", this);
    }

    public void BindAll()
    {
        for (int i = 0; i < Properties.Length; i++)
        {
            if (Properties[i] is not { } property)
                continue;
            _handlers[i] = new ChangeHandler(this, i).OnValueChanged;
            property.OnValueChanged += _handlers[i];
        }
        foreach (var target in _targets)
            target.OnForceUpdateProperties += Rebind;
        OnBound();
    }

    public void UnbindAll()
    {
        for (int i = 0; i < Properties.Length; i++)
        {
            if (Properties[i] is { } property)
                property.OnValueChanged -= _handlers[i];
            _handlers[i] = null;
        }
        foreach (var target in _targets)
            target.OnForceUpdateProperties -= Rebind;
    }

    public void PushAll()
    {
        for (int i = 0; i < Properties.Length; i++)
        {
            if (Properties[i] is not ICommand)
                _handlers[i]?.Invoke(true);
        }
    }

    /// <summary>Looks for everything anew. Nothing is shown by this alone: see <see cref="OnBound"/>.</summary>
    public virtual void Rebind()
    {
        UnbindAll();
        ResolvePaths();
        BindAll();
    }

    /// <summary>Called when the properties were found, or are others than before.</summary>
    protected virtual void OnBound() { }

    protected abstract void OnValueChanged(IProperty property, int index);

    public string GetHierarchyPath() => SceneObject.Path;

    public void CheckContent(Action<string> report)
    {
        for (int i = 0; i < Paths.Count; i++)
        {
            if (Paths.IndexOf(Paths[i]) < i)
                report($"\"{Paths[i]}\" is named twice");
            else
                BindingCheck.Property(this, Paths[i], typeof(IProperty), report);
        }
    }

    sealed class ChangeHandler(BaseMultiBinding owner, int index)
    {
        public void OnValueChanged(bool instant)
        {
            if (!owner.IsDestroyed)
                owner.OnValueChanged(owner.Properties[index]!, index);
        }
    }
}
