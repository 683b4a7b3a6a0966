namespace Game.World;

/// <summary>The plane in which a walker measures distances. His place on the third axis is that of the way.</summary>
public enum ProjectionPlaneAxes
{
    XY = 0,
    XZ = 1,
    YZ = 2,
}
