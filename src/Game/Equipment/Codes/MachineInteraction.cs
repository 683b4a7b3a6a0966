namespace Game.Equipment;

/// <summary>What the waiter does at a machine that is worked by hand.</summary>
public enum MachineInteraction
{
    None = 0,
    Complex = 1,
    Rub = 2,
    Button = 3,
}
