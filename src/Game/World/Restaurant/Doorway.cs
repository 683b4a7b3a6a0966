using Engine;

namespace Game.World;

/// <summary>Opens a door for everybody who comes into the collider beside it.</summary>
public sealed class Doorway : Behaviour
{
    static readonly int _isOpen = Animator.Hash("IsOpen");

    int _near;

    protected override void OnWake()
    {
        var area = Get<Collider>()!;
        area.Entered += _ => Count(1);
        area.Left += _ => Count(-1);
    }

    void Count(int change)
    {
        _near += change;
        Get<Animator>()?.SetBool(_isOpen, _near > 0);   // null when somebody stands in the door while the room is destroyed
    }
}
