using Engine;

namespace Varnholt.Tools;

/// <summary>Lets all enabled sorters work in one pass of the frame.</summary>
public static class SceneObjectSorterHelper
{
    internal static readonly List<SceneObjectSorter> Sorters = new(4);

    /// <summary>Hangs the pass into the frame. Runs once, before the first scene.</summary>
    public static void RegisterSorterWork()
    {
        var loop = GameLoop.Steps;
        UpdateLoopUtils.SetBefore<FrameSteps.AfterUpdates.Layout>(ref loop, SortersSort, typeof(SceneObjectSorterHelper));
        GameLoop.Steps = loop;
    }

    public static void SortersSort()
    {
        for (int i = 0; i < Sorters.Count; i++)
            Sorters[i].DoSortJob();
    }
}
