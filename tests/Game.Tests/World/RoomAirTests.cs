using System.Linq;
using Engine;
using Game.Clients;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace Game.Tests.World;

public sealed class RoomAirTests : StartedGameTest
{
    /// <summary>How loud the guests are, from 0 to 1.</summary>
    static float Murmur()
    {
        SoundSystem.CreateInstance("event:/Room/Cafe").GetParameter("Guests", out float loudness);
        return loudness;
    }

    [Fact]
    public void Guests_at_the_tables_are_heard_until_they_have_gone()
    {
        StartLevel(1, 10);
        WaitForPlay();
        Window<GameSessionContext>().Clients!.Restart(new());   // those of the level would come in between
        AddGuest(new EnterReceptionWishStep(), new TableRequestWishStep { Timeout = PatienceProfile.Infinite });   // a level without guests would be over
        GameLoop.Play(6);
        Assert.Equal(0, Murmur());

        AddGuest(new AutoTableWishStep(), new GoToTableWishStep { PlaceImmediately = true }, new TableIdleWishStep { IdleTime = 10 }, new TableOutWish(), new LeaveWishStep());
        GameLoop.Play(6);
        var seats = RestaurantView.View!.Placements.OfType<TableViewPlacement>().Sum(static table => table.GetClientSlotsCount);
        Assert.Equal(1f / seats, Murmur(), 0.001);
        GameLoop.Play(20);
        Assert.Equal(0, Murmur());
    }
}
