using Engine;

namespace Game.World;

/// <summary>A door that opens for whoever comes into its area.</summary>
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
        Get<Animator>()?.SetBool(_isOpen, _near > 0);   // who stands in the door when the room goes leaves nothing to open
    }
}
