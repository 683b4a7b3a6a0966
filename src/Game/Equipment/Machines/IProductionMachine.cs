using Game.Config;

namespace Game.Equipment;

/// <summary>A machine as lessons use it.</summary>
public interface IProductionMachine
{
    ItemCode Code { get; }

    /// <summary>Whether the machine makes an item, or has it.</summary>
    bool Provides(BaseItemConfig item);

    /// <summary>Puts an item into the machine that nobody had to make.</summary>
    void AddProduct(BaseItemConfig item);
}
