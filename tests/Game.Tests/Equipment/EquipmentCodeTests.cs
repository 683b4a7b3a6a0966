using Game.Config;
using Game.Equipment;
using Game.World;

namespace Game.Tests.Equipment;

public sealed class EquipmentCodeTests
{
    [Fact]
    public void Every_kind_leads_to_the_code_of_its_name()
    {
        foreach (var kind in Enum.GetValues<ReceptionKind>())
            Assert.Equal(kind.ToString(), kind.ToEquipmentCode().ToString());
        foreach (var kind in Enum.GetValues<StallKind>())
            Assert.Equal(kind.ToString(), kind.ToEquipmentCode().ToString());
        foreach (var kind in Enum.GetValues<VendingKind>())
            Assert.Equal(kind.ToString(), kind.ToEquipmentCode().ToString());
        foreach (var kind in Enum.GetValues<ToiletKind>())
            Assert.Equal(kind.ToString(), kind.ToEquipmentCode().ToString());
        foreach (var kind in Enum.GetValues<TableKind>())
            Assert.Equal(kind.ToString(), kind.ToEquipmentCode().ToString());
        foreach (var kind in Enum.GetValues<BuffetKind>())
            Assert.Equal(kind.ToString(), kind.ToEquipmentCode().ToString());
        Assert.Equal(EquipmentType.FuelStorage, EquipmentCodeOffsets.MachineCode(ItemCode.Fuel));
    }

    [Fact]
    public void A_photo_zone_is_no_vending_machine()
    {
        Assert.True(VendingKind.Photo1.IsPhotoZone());
        Assert.False(VendingKind.Vending3.IsPhotoZone());
    }

    [Fact]
    public void Who_rubs_at_a_machine_is_seen_washing() =>
        Assert.Equal(AgentInteraction.WashInteraction, MachineInteraction.Rub.ToAgentInteraction());
}
