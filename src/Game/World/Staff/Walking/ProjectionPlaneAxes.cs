namespace Game.World;

/// <summary>The plane in which a walker measures. The third axis is that of his way.</summary>
public enum ProjectionPlaneAxes
{
    XY = 0,
    XZ = 1,
    YZ = 2,
}
