using System.Collections;
using Engine;

namespace SVCore;

/// <summary>All shutters of the game, one of each class, found below this object.</summary>
public sealed class ShutterController : Behaviour
{
    readonly Dictionary<Type, IShutterControllerNode> _nodes = [];

    /// <summary>How much the most closed of them covers; above 0 the player does not see everything.</summary>
    public float Phase
    {
        get
        {
            var phase = 0f;
            foreach (var node in _nodes.Values) phase = Math.Max(phase, node.Phase);
            return phase;
        }
    }

    /// <summary>Nothing when there is no shutter of this class.</summary>
    public new T Get<T>() where T : class, IShutterControllerNode => (_nodes.GetValueOrDefault(typeof(T)) as T)!;

    /// <summary>Opens all shutters at the same time and ends when they are open.</summary>
    public IEnumerator DeactivateAll(bool deactivatePersistent)
    {
        var opening = new List<Routine>();
        foreach (var node in _nodes.Values)
            if (node.Mode == ShutterMode.Activate && (deactivatePersistent || !node.IsPersistent)) opening.Add(Run(node.Deactivate(instant: false)));
        foreach (var routine in opening)
            if (routine.IsRunning) yield return routine;
    }

    protected override void OnWake()
    {
        foreach (var node in GetAllInChildren<IShutterControllerNode>(includeInactive: true)) _nodes.Add(node.GetType(), node);
    }
}
