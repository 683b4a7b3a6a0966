using Engine;

namespace Game.Tutorial;

/// <summary>How a pointing hand moves in its place.</summary>
sealed class FingerPose(Transform finger, Image hand)
{
    const float LeastSeen = 0.5f;   // share of the hand

    static readonly Vector2 _slide = new(300, 150);

    readonly Quaternion _rotation = finger.LocalRotation, _handRotation = hand.Transform.LocalRotation;
    readonly Vector3 _handPosition = hand.Transform.LocalPosition, _handScale = hand.Transform.LocalScale;
    Vector3 _offset;
    Vector3 _turn = Vector3.One;   // -1 where the hand is turned over

    public void Reset(Vector3 offset)
    {
        _offset = offset;
        finger.LocalRotation = _rotation;
        hand.Transform.LocalRotation = _handRotation;
        hand.Transform.LocalPosition = _handPosition + offset;
        hand.Transform.LocalScale = _handScale;
    }

    /// <summary>Lets the hand press again and again.</summary>
    /// <returns>By how much the hand is larger now than when it touches.</returns>
    public float Press(double seconds)
    {
        var size = (float)Math.Abs(Math.Sin(TutorialFinger.PressSpeed * seconds) * TutorialFinger.PressScale);
        hand.Transform.LocalScale = _handScale * (1 + size) * _turn;
        return size;
    }

    public void Slide(double seconds) => Move(_slide * (float)Math.Sin(5 * seconds));

    public void Bob(double seconds) => Move(new Vector2(8, -8) * (float)Math.Abs(2 * Math.Sin(4 * seconds)));

    void Move(Vector2 by) => hand.Transform.LocalPosition = _handPosition + new Vector3(by, 0) + _offset;

    /// <summary>Turns the hand over where most of it would lie below the screen or beside it.</summary>
    /// <returns>True when the hand comes from above now.</returns>
    public bool FindRoom(Vector3 point, Camera camera, Vector2 size)
    {
        var tip = camera.WorldToScreen(point);
        var room = size * LeastSeen;
        _turn = new(tip.X > camera.PixelSize.X - room.X ? -1 : 1, tip.Y < room.Y ? -1 : 1, 1);
        return _turn.Y < 0;
    }

    /// <summary>
    /// Moves a point so that the hand can be seen there. The hand hangs below and to the right of its tip, and needs room only there.
    /// </summary>
    public Vector3 KeepOnScreen(Vector3 point, Camera camera, Vector2 margin)
    {
        var screen = camera.WorldToScreen(point);
        var x = Math.Min(screen.X, camera.PixelSize.X - margin.X);
        var y = Math.Max(screen.Y, margin.Y);
        return x == screen.X && y == screen.Y ? point : camera.ScreenToWorld(screen with { X = x, Y = y });
    }
}
