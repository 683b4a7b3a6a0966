using Engine;

namespace Game.World;

/// <summary>A part of the floor on which people walk faster or slower. Its collider says where.</summary>
public sealed class SpeedModifierArea : Behaviour
{
    [Authored] float _factor = 1;

    public float Factor { get => _factor; set => _factor = value; }
}
