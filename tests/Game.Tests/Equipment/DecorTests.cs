using Game.Equipment;

namespace Game.Tests.Equipment;

/// <summary>What hangs over the bar of the tropical island comes with the machine below it.</summary>
public sealed class DecorTests() : CafeTest(restaurant: 7)
{
    [Theory]
    [InlineData(1, 0), InlineData(50, 1)]
    public void Decor_is_there_when_its_equipment_is(int level, float size)
    {
        Room.Initialize();
        Open(level);
        Assert.Equal((size, 1), (SizeOf(EquipmentType.Ingredient3Machine), SizeOf(EquipmentType.ReceptionIn)));
        Assert.Equal("Reception", Assert.Single(Room.GetReceptionDecor()).Name);
        Assert.DoesNotContain(Logged, static line => line.Contains("decor"));
    }

    float SizeOf(EquipmentType type) => Array.Find(Room.PlacementDecor, decor => decor.Type == type)!.Transform.LocalScale.X;
}
