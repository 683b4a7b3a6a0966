using Game.Config;
using Game.Level;

namespace Game.Equipment;

/// <summary>Makes one item of the restaurant.</summary>
public sealed class ProductionMachineStation(ItemCode code) : StationBase, IProductionMachine
{
    public ItemCode Code { get; } = code;

    public bool Provides(BaseItemConfig item) => item.Code == Code;

    public void AddProduct(BaseItemConfig item) { }

    protected override void OnInit() { }
}
