using Engine;

namespace SVCore;

/// <summary>An element that <see cref="UIManualAnimator"/> shows and hides with its group.</summary>
public interface IManualAnimatedElement
{
    int GroupId { get; }

    void Show();

    void Hide();
}

/// <summary>Shows and hides groups of elements by their number.</summary>
public sealed class UIManualAnimator : Behaviour
{
    [Authored] List<SceneObject> _elements = [];
    readonly Dictionary<int, List<IManualAnimatedElement>> _groups = [];

    public void ShowManually(int groupId)
    {
        foreach (var element in Group(groupId))
            element.Show();
    }

    public void HideManually(int groupId)
    {
        foreach (var element in Group(groupId))
            element.Hide();
    }

    protected override void OnWake()
    {
        foreach (var o in _elements)
        {
            if (!o.IsAlive() || o.Get<IManualAnimatedElement>() is not { } element)
                continue;
            if (!_groups.TryGetValue(element.GroupId, out var group))
            {
                group = [];
                _groups.Add(element.GroupId, group);
            }
            group.Add(element);
        }
    }

    List<IManualAnimatedElement> Group(int id) => _groups.GetValueOrDefault(id) ?? [];
}

/// <summary>The base of elements that are animated by code instead of an animator.</summary>
public abstract class UIBaseManualAnimator : Behaviour
{
    [Authored] bool _awaitOnSwitch = true;

    /// <summary>True lets a change of windows wait until the animation is over.</summary>
    public bool AwaitOnSwitch => _awaitOnSwitch;

    public abstract bool ShowInProgress { get; }

    public abstract bool HideInProgress { get; }
}
