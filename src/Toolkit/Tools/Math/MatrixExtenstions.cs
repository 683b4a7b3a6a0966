namespace Varnholt.Tools;

/// <summary>Reads position, rotation and scale out of a matrix.</summary>
public static class MatrixExtenstions
{
    public static Vector3 ExtractPosition(this Matrix4x4 matrix) => matrix.Translation;

    /// <summary>The rotation that looks along the matrix's third axis with its second one upwards.</summary>
    public static Quaternion ExtractRotation(this Matrix4x4 matrix)
    {
        var forward = Vector3.Normalize(matrix.Z.AsVector3());
        var right = Vector3.Normalize(Vector3.Cross(matrix.Y.AsVector3(), forward));
        var up = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(Matrix4x4.Create(right.AsVector4(), up.AsVector4(), forward.AsVector4(), Vector4.UnitW));
    }

    public static Vector3 ExtractScale(this Matrix4x4 matrix) => new(matrix.X.Length(), matrix.Y.Length(), matrix.Z.Length());
}
