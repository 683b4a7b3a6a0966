using System.Security.Cryptography;
using System.Text;
using Game.Config;
using Newtonsoft.Json;

namespace Tables;

/// <summary>Makes the configuration document out of the tables. A server can send a newer one in the same form.</summary>
sealed class DocumentMaker(int restaurants, Mistakes mistakes)
{
    public GameConfigPacket Make(out DatabaseMaker databases, out OfferStoreConfigPacket[] specialLots, string folder)
    {
        Table.CheckNames(mistakes);
        var items = new ItemTable(mistakes);
        var guests = new GuestTables(items, mistakes);
        var equipment = new EquipmentTable(items, mistakes);
        databases = new(equipment, items, folder, mistakes);
        var levels = new LevelTables(guests, items, new(items, equipment), mistakes).Read(restaurants);
        var rewards = new RewardNames(mistakes);
        var shop = new ShopTables(rewards, mistakes);
        specialLots = shop.ReadStore("special");
        var events = new EventTables(rewards, mistakes);
        var packet = new GameConfigPacket
        {
            protocol = GameConfigPacket.PROTOCOL,
            generation = 1,
            formulas = FormulaTable.Read(mistakes),
            traits = guests.Traits,
            levels = levels,
            equipment = equipment.ToPacket(restaurants),
            calendar = events.ReadCalendar(levels),
            events = events.ReadEvents(),
            battles = events.ReadLeagues(),
            races = events.ReadRaces(),
            bots = events.ReadOpponents(),
            inApps = shop.Products,
            offerStore = shop.ReadStore("shop"),
            endlessOffer = shop.ReadTreasures(),
            outfit = shop.ReadOutfits(),
        };
        packet.hash = Fingerprint(packet);
        return packet;
    }

    /// <summary>A text that is another one for each other document.</summary>
    static string Fingerprint(GameConfigPacket packet)
    {
        var document = Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(packet));
        return Convert.ToHexStringLower(SHA256.HashData(document))[..32];
    }
}
