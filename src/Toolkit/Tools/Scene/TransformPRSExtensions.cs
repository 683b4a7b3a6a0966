using Engine;

namespace Varnholt.Tools;

/// <summary>Offers short forms for the position, rotation and scale of objects.</summary>
public static class TransformPRSExtensions
{
    /// <summary>Puts the child under the parent, unturned and unscaled.</summary>
    public static void AddChildResetPRS(this Transform parent, SceneObject child, Vector3 localPosition = default)
    {
        child.Transform.SetParentAndReset(parent);
        child.Transform.LocalPosition = localPosition;
    }

    /// <inheritdoc cref="AddChildResetPRS(Transform, SceneObject, Vector3)"/>
    public static void AddChildResetPRS(this Transform parent, Component child, Vector3 localPosition = default) =>
        parent.AddChildResetPRS(child.SceneObject, localPosition);

    /// <inheritdoc cref="AddChildResetPRS(Transform, SceneObject, Vector3)"/>
    public static void AddChildResetPRS(this SceneObject parent, SceneObject child, Vector3 localPosition = default) =>
        parent.Transform.AddChildResetPRS(child, localPosition);

    /// <inheritdoc cref="AddChildResetPRS(Transform, SceneObject, Vector3)"/>
    public static void AddChildResetPRS(this SceneObject parent, Component child, Vector3 localPosition = default) =>
        parent.Transform.AddChildResetPRS(child.SceneObject, localPosition);

    /// <summary>Takes over the other's place and rotation in the world, and its own scale.</summary>
    public static void AlignAs(this SceneObject sceneObject, Transform other)
    {
        var transform = sceneObject.Transform;
        transform.Position = other.Position;
        transform.Rotation = other.Rotation;
        transform.LocalScale = other.LocalScale;
    }

    /// <inheritdoc cref="AlignAs(SceneObject, Transform)"/>
    public static void AlignAs(this SceneObject sceneObject, SceneObject other) => sceneObject.AlignAs(other.Transform);

    public static void ResetPRS(this Transform transform)
    {
        transform.LocalPosition = Vector3.Zero;
        transform.LocalRotation = Quaternion.Identity;
        transform.LocalScale = Vector3.One;
    }

    public static void ResetPRS(this SceneObject sceneObject) => sceneObject.Transform.ResetPRS();

    public static void ResetPRS(this Component component) => component.Transform.ResetPRS();

    public static void SetX(this Transform transform, float value) =>
        transform.Position = transform.Position with { X = value };

    public static void SetY(this Transform transform, float value) =>
        transform.Position = transform.Position with { Y = value };

    public static void SetZ(this Transform transform, float value) =>
        transform.Position = transform.Position with { Z = value };

    public static void SetLocalX(this Transform transform, float value) =>
        transform.LocalPosition = transform.LocalPosition with { X = value };

    public static void SetLocalY(this Transform transform, float value) =>
        transform.LocalPosition = transform.LocalPosition with { Y = value };

    public static void SetLocalZ(this Transform transform, float value) =>
        transform.LocalPosition = transform.LocalPosition with { Z = value };

    public static void ShiftX(this Transform transform, float offset) => transform.Position += new Vector3(offset, 0, 0);

    public static void ShiftY(this Transform transform, float offset) => transform.Position += new Vector3(0, offset, 0);

    public static void ShiftZ(this Transform transform, float offset) => transform.Position += new Vector3(0, 0, offset);

    public static void ShiftLocalX(this Transform transform, float offset) =>
        transform.LocalPosition += new Vector3(offset, 0, 0);

    public static void ShiftLocalY(this Transform transform, float offset) =>
        transform.LocalPosition += new Vector3(0, offset, 0);

    public static void ShiftLocalZ(this Transform transform, float offset) =>
        transform.LocalPosition += new Vector3(0, 0, offset);
}
