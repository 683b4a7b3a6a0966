namespace Game.Config;

/// <summary>Writes single numbers into the levels of one class of configurations.</summary>
public interface IConfigPatcher
{
    /// <summary>
    /// Sets a parameter of a level. A level beyond the last one means the last. A parameter that the class does not have is ignored.
    /// </summary>
    void Apply(object config, int levelIndex, EquipmentParameter parameter, double value);
}
