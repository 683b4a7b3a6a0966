namespace Game.Config;

/// <summary>
/// The whole configuration document, as the build makes it from the tables and as the server hands it out. The fields are
/// named like the keys of the document; a key that it lacks leaves its field empty.
/// </summary>
public sealed class GameConfigPacket
{
    /// <summary>The only form of the document that this game reads.</summary>
    public const int PROTOCOL = 6;

    public int protocol;
    public int generation;
    public string? hash;
    public TraitConfigPacket[]? traits;

    /// <summary>All levels in the order in which they are played. Those of each restaurant are numbered from 1 without a gap.</summary>
    public LevelConfigPacket[]? levels;
    public EventsPacket? events;
    public OutfitConfigPacket? outfit;
    public FormulasConfigPacket? formulas;
    public EquipmentPatchPacket? equipment;
    public InAppConfigPacket[]? inApps;
    public OfferStoreConfigPacket[]? offerStore;
    public EndlessOfferConfigPacket? endlessOffer;
    public CompetitiveEventsSequencePacket? battles;
    public CompetitiveEventsSequencePacket? races;
    public TournamentBotsPacket? bots;
    public CalendarConfigPacket[]? calendar;
}

/// <summary>What the server answers to the question which document it has.</summary>
public sealed class GameConfigHashPacket
{
    public string? hash;
}
