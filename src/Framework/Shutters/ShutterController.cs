using System.Collections;
using Engine;

namespace SVCore;

/// <summary>All shutters of the game, one of each class, found below this object.</summary>
public sealed class ShutterController : Behaviour
{
    /// <summary>Seconds after which a cover opens on an unfinished picture: only when something is wrong with it.</summary>
    const double LongestWait = 30;

    readonly Dictionary<Type, IShutterControllerNode> _nodes = [];

    /// <summary>How much the most closed of them covers; above 0 the player does not see everything.</summary>
    public float Phase
    {
        get
        {
            var phase = 0f;
            foreach (var node in _nodes.Values)
                phase = Math.Max(phase, node.Phase);
            return phase;
        }
    }

    /// <summary>Nothing when there is no shutter of this class.</summary>
    public new T Get<T>() where T : class, IShutterControllerNode => (_nodes.GetValueOrDefault(typeof(T)) as T)!;

    /// <summary>Opens all shutters at the same time, as soon as there is a picture behind them, and ends when they are open.</summary>
    public IEnumerator DeactivateAll(bool deactivatePersistent)
    {
        if (Graphics.IsDrawing && Phase > 0)
            yield return WaitForPictures();
        var opening = new List<Routine>();
        foreach (var node in _nodes.Values)
            if (node.Mode == ShutterMode.Activate && (deactivatePersistent || !node.IsPersistent))
                opening.Add(Run(node.Deactivate(instant: false)));
        foreach (var routine in opening)
            if (routine.IsRunning)
                yield return routine;
    }

    /// <summary>The same for whoever may lose interest in it: the shutters open all the same.</summary>
    public IEnumerator Open(bool deactivatePersistent)
    {
        yield return Run(DeactivateAll(deactivatePersistent));
    }

    /// <summary>
    /// What has just been built behind the cover is drawn for the first time, and only then asks for its pictures. Those that will be shown later
    /// may still be on their way.
    /// </summary>
    static IEnumerator WaitForPictures()
    {
        var latest = Time.UnscaledNow + LongestWait;
        for (var quietFrames = 0; quietFrames < 2 && Time.UnscaledNow < latest; quietFrames = Graphics.IsWhole && !Assets.IsPictureAwaited ? quietFrames + 1 : 0)
            yield return null;
    }

    protected override void OnWake()
    {
        foreach (var node in GetAllInChildren<IShutterControllerNode>(includeInactive: true))
            _nodes.Add(node.GetType(), node);
    }
}
