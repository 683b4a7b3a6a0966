using Engine;

namespace Varnholt.Tools;

/// <summary>Something of the interface that a <see cref="SceneObjectSorter"/> puts in front of or behind its siblings.</summary>
public interface ISortableSceneObject
{
    int SortedPosition { get; }

    SceneObject SceneObject { get; }

    /// <summary>The place among the siblings: above 0 in front of the others, below 0 behind them; 0 stays where it is.</summary>
    int SortingOrder { get; }

    bool UnderlayShadow { get; }

    void BringToFront();

    void SendToBack();
}
