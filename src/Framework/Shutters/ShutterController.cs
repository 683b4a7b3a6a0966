using System.Collections;
using Engine;

namespace SVCore;

/// <summary>All blinds of the game, one of each class. They stand below this object.</summary>
public sealed class ShutterController : Behaviour
{
    const double LongestWait = 30;   // seconds; pictures that are not there by then will never come

    readonly Dictionary<Type, IShutterControllerNode> _nodes = [];

    /// <summary>How much of the screen is covered, from 0 to 1. Above 0 the player does not see everything.</summary>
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

    /// <summary>The blind of this class; null when there is none.</summary>
    public new T Get<T>() where T : class, IShutterControllerNode => (_nodes.GetValueOrDefault(typeof(T)) as T)!;

    /// <summary>Opens all blinds at the same time, once the pictures behind them are there. The routine ends when they are open.</summary>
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

    /// <summary>Opens all blinds like <see cref="DeactivateAll"/>, also when the caller stops this routine.</summary>
    public IEnumerator Open(bool deactivatePersistent)
    {
        yield return Run(DeactivateAll(deactivatePersistent));
    }

    /// <summary>
    /// Waits until two frames in a row have all of their pictures. One is not enough: new objects ask for their pictures only when they are
    /// drawn for the first time.
    /// </summary>
    static IEnumerator WaitForPictures()
    {
        var latest = Time.UnscaledNow + LongestWait;
        var wholeFrames = 0;
        while (wholeFrames < 2 && Time.UnscaledNow < latest)
        {
            yield return null;
            var isWhole = Graphics.IsWhole && !Assets.IsPictureAwaited;
            wholeFrames = isWhole ? wholeFrames + 1 : 0;
        }
    }

    protected override void OnWake()
    {
        foreach (var node in GetAllInChildren<IShutterControllerNode>(includeInactive: true))
            _nodes.Add(node.GetType(), node);
    }
}
