using Engine;

namespace Game.World;

public enum SpriteSide
{
    Top = 0,
    Right = 1,
    Bottom = 2,
    Left = 3,
}

/// <summary>Keeps its object at the edge of a sprite whose size changes.</summary>
public sealed class PositionConstraintBySpriteRendererSize : Behaviour
{
    public SpriteSide Side;
    public SpriteRenderer? Renderer;

    protected override void OnLateUpdate()
    {
        if (!Renderer.IsAlive())
            return;
        var half = Renderer.Size / 2;
        var edge = Side switch
        {
            SpriteSide.Top => new Vector3(0, half.Y, 0),
            SpriteSide.Right => new(half.X, 0, 0),
            SpriteSide.Bottom => new(0, -half.Y, 0),
            SpriteSide.Left => new(-half.X, 0, 0),
            _ => throw new ArgumentOutOfRangeException(nameof(Side), Side, "A sprite has four sides."),
        };
        Transform.Position = Renderer.Transform.ToWorldPoint(edge) with { Z = Transform.Position.Z };
    }
}
