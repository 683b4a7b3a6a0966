using Engine;

namespace Game.Ui;

/// <summary>Puts an object back whatever moves it, such as an animation of its parent.</summary>
public sealed class KeepLocalPosition : Behaviour
{
    const float Tolerance = 1e-10f;   // of the squared distance

    public Vector3 LocalPosition;

    protected override void OnLateUpdate()
    {
        if (Vector3.DistanceSquared(Transform.LocalPosition, LocalPosition) >= Tolerance)
            Transform.LocalPosition = LocalPosition;
    }
}
