using Engine;

namespace Game.World;

/// <summary>Lets people walk faster or slower on a part of the floor, which is the collider of the same object.</summary>
public sealed class SpeedModifierArea : Behaviour
{
    [Authored] float _factor = 1;

    public float Factor { get => _factor; set => _factor = value; }
}
