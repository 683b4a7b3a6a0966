namespace Varnholt.Tools;

/// <summary>The program's named switches, such as "Input", "Sound" and "Music".</summary>
public sealed class ManagedBooleanGroups : BehaviourSingleton<ManagedBooleanGroups>, IKeepAliveBehaviourSingleton
{
    readonly Dictionary<string, ManagedBooleanValue> _booleanGroups = [];

    public static ManagedBooleanValue Get(string name)
    {
        var groups = Instance;
        if (groups._booleanGroups.TryGetValue(name, out var value))
            return value;

        var holder = UtilsSceneObject.GetPermanent("Bool " + name);
        holder.Transform.SetParent(groups.Transform);
        value = new ManagedBooleanValue(holder);
        groups._booleanGroups.Add(name, value);
        return value;
    }
}
