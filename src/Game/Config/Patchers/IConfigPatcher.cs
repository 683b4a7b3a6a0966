namespace Game.Config;

/// <summary>Writes single numbers into the levels of one class of configurations.</summary>
public interface IConfigPatcher
{
    /// <summary>A level beyond the last one means the last; a parameter that the class does not have changes nothing.</summary>
    void Apply(object config, int levelIndex, EquipmentParameter parameter, double value);
}
