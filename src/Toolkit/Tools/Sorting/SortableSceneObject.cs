using Engine;

namespace Varnholt.Tools;

/// <summary>Gives its object a place in the order of a <see cref="SceneObjectSorter"/> above it.</summary>
public sealed class SortableSceneObject : Behaviour, ISortableSceneObject
{
    [Authored] public SortingOrders SortingOrder;

    int ISortableSceneObject.SortingOrder => (int)SortingOrder;

    public int SortedPosition => Transform.SiblingIndex;

    public bool UnderlayShadow => false;

    public void BringToFront() => Transform.MoveToFront();

    public void SendToBack() => Transform.MoveToBack();
}
