using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Distances to the four edges, in whole cells.</summary>
[Authored]
public struct CellPadding
{
    public int Left, Right, Top, Bottom;
}

/// <summary>Places its object by cells around the middle, with some cells left out next to it.</summary>
public class PositionCellStepBinding : BaseBinding<Vector2Property>
{
    public Vector2 CellSize;

    /// <summary>The cells that are left out on each side.</summary>
    public CellPadding InnerPadding;

    protected override void OnValueUpdated(bool instant)
    {
        var cell = TypedProperty!.Value;
        cell.X += cell.X > 0 ? InnerPadding.Right : cell.X < 0 ? -InnerPadding.Left : 0;
        cell.Y += cell.Y > 0 ? InnerPadding.Bottom : cell.Y < 0 ? -InnerPadding.Top : 0;
        Transform.LocalPosition = new(cell * CellSize, 0);
    }
}
