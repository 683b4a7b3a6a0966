using Game.Events;
using Game.Shop;
using Newtonsoft.Json;
using Varnholt.AppModules.Settings.Application;

namespace Game.Config;

/// <summary>
/// The configuration as the game uses it, made of a <see cref="GameConfigPacket"/>. The copy that comes with the game and the
/// last one from the server are this class, written as JSON.
/// </summary>
public sealed class GameConfig
{
    /// <summary>The protocol of the document behind it.</summary>
    public int Version { get; set; }

    /// <summary>The build of the game that made it.</summary>
    public int ClientVersion { get; set; }

    public int Generation { get; set; }

    public string Hash { get; set; } = "";

    public DBProfile GameProfile { get; set; } = new();

    public InAppItemsConfig? IAPsRecord { get; set; }

    public OfferStoreRecord? OffersRecord { get; set; }

    public EndlessTreasureStepList? EndlessTreasuresRecord { get; set; }

    public RewardTierList? EndlessTreasures_SnakeRecord { get; set; }

    public CompetitiveEventsSequence? BattleEventsConfig { get; set; }

    public CompetitiveEventsSequence? RaceEventsConfig { get; set; }

    public CollectionEventConfigPacket? PlatesConfigPacket { get; set; }

    public CollectionEventConfigPacket? LikesConfigPacket { get; set; }

    public BattlePassConfigPacket? BattlePassConfigPacket { get; set; }

    public FormulasConfigPacket? FormulasConfigPacket { get; set; }

    public EquipmentPatchPacket? EquipmentPatchPacket { get; set; }

    public OutfitCatalog? WaiterOutfit { get; set; }

    public OutfitCatalog? AdminOutfit { get; set; }

    public TournamentOpponentsConfig? TournamentBots { get; set; }

    public CalendarConfigPacket[]? CalendarConfigPacket { get; set; }

    /// <summary>True when this very build has made the configuration, from a document that it understands.</summary>
    [JsonIgnore]
    public bool IsVersionValid => Version == GameConfigPacket.PROTOCOL && ClientVersion == RunningBuild;

    internal static int RunningBuild => ApplicationSettings.Instance?.BuildNumber ?? 0;
}
