namespace Engine;

/// <summary>How a part of a figure is turned, moved and stretched, in the units of its drawing with y downwards.</summary>
readonly record struct BonePose(Vector3 Turn, Vector2 Scale)
{
    public static readonly BonePose Rest = new(Vector3.Zero, Vector2.One);

    /// <summary>The turn in degrees, clockwise as seen.</summary>
    public float Angle => Turn.X;

    public Vector2 Offset => new(Turn.Y, Turn.Z);

    public static BonePose Lerp(in BonePose a, in BonePose b, float t) =>
        new(Vector3.Lerp(a.Turn, b.Turn, t), Vector2.Lerp(a.Scale, b.Scale, t));

    public static BonePose operator +(in BonePose a, in BonePose b) => new(a.Turn + b.Turn, a.Scale + b.Scale);

    public static BonePose operator *(in BonePose a, float f) => new(a.Turn * f, a.Scale * f);

    /// <summary>Takes a point of the drawing to where this part carries it.</summary>
    public Matrix3x2 About(Vector2 pivot)
    {
        var matrix = Scale == Vector2.One ? Matrix3x2.Identity : Matrix3x2.CreateScale(Scale, pivot);
        if (Angle != 0)
            matrix *= Matrix3x2.CreateRotation(Angle * MathF.PI / 180, pivot);
        matrix.Translation += Offset;
        return matrix;
    }
}
