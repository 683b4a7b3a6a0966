namespace Engine;

/// <summary>A straight line from a point on, as a camera looks through a pixel.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}
