using System.IO;
using System.Linq;
using Game.Config;
using Game.Events;
using Game.Models;
using Varnholt.Tools.EnumExtensions;

namespace Game.Startup;

/// <summary>
/// Turns the document of the server into the configuration that the game uses. Single wrong names are tolerated. A document in which
/// something essential is missing is refused as a whole, so that the game never uses half of it.
/// </summary>
public static class GameConfigExtenstion
{
    const int UsualDuration = 300;   // seconds

    /// <summary>Formulas that a configuration may leave out, because everybody who uses one can do without it.</summary>
    static readonly FormulaId[] _optionalFormulas =
    [
        FormulaId.Unknown,
        FormulaId.PriceForExtraLives,
        FormulaId.BattlepassVictoriesForReward,
        FormulaId.PiggyBankRemindersPeriod,
    ];

    /// <exception cref="InvalidDataException">The document cannot be used; the message says why.</exception>
    public static GameConfig ToGameConfig(this GameConfigPacket packet, DatabasesContext databases) =>
        packet.ToGameConfig(databases.RestaurantDB);

    /// <inheritdoc cref="ToGameConfig(GameConfigPacket, DatabasesContext)"/>
    public static GameConfig ToGameConfig(this GameConfigPacket packet, RestaurantDB restaurants)
    {
        var config = new GameConfig
        {
            Version = packet.protocol,
            ClientVersion = GameConfig.RunningBuild,
            Hash = packet.hash ?? "",
            Generation = packet.generation,
            FormulasConfigPacket = packet.formulas,
            BattlePassConfigPacket = packet.events?.battlePass,
            PlatesConfigPacket = packet.events?.plates,
            LikesConfigPacket = packet.events?.likes,
            EquipmentPatchPacket = packet.equipment,
            CalendarConfigPacket = packet.calendar,
            IAPsRecord = new(packet.inApps),
            OffersRecord = new(packet.offerStore),
        };
        var endless = Need(packet.endlessOffer, "endlessOffer");
        config.EndlessTreasuresRecord = new(endless.linear);
        config.EndlessTreasures_SnakeRecord = new(endless.grid);
        var outfit = Need(packet.outfit, "outfit");
        config.WaiterOutfit = GetOutfit(outfit.waiterItems, AgentType.Waiter);
        config.AdminOutfit = GetOutfit(outfit.adminItems, AgentType.Admin);
        config.TournamentBots = GetConfig(Need(packet.bots, "bots"));
        config.BattleEventsConfig = GetEvent(Need(packet.battles, "battles"));
        config.RaceEventsConfig = GetEvent(Need(packet.races, "races"));
        CheckFormulas(packet.formulas);
        config.GameProfile.ClientTraitsByRestaurant = GetTraits(packet, restaurants);
        config.GameProfile.LevelsJDB = GetLevels(packet, config.GameProfile.ClientTraitsByRestaurant, restaurants);
        return config.GameProfile.LevelsJDB.Contains(LevelId.First) ? config : throw Missing($"levels[{LevelId.First}]");
    }

    /// <summary>Refuses a configuration that lacks a formula without which the game cannot be played.</summary>
    static void CheckFormulas(FormulasConfigPacket? packet)
    {
        var formulas = FormulasEvaluator.Build(packet);
        foreach (var id in EnumTools<FormulaId>.Values.Except(_optionalFormulas))
            if (!formulas.ContainsKey(id))
                throw Missing($"formulas[{id}]");
    }

    /// <summary>The kinds of guests, with what each orders in a restaurant, by the ids of the restaurants.</summary>
    public static Dictionary<string, ClientTraitJDB> GetTraits(GameConfigPacket packet, RestaurantDB restaurants)
    {
        var traits = new Dictionary<string, ClientTraitJDB>();
        if (packet.traits == null)
            return traits;
        for (var i = 0; i < restaurants.Count; i++)
        {
            ClientTraitJDB.IWriteAccess table = new ClientTraitJDB();
            table.DB = [.. packet.traits.Select(trait => GetTrait(trait, i))];
            traits[restaurants[i].Id] = (ClientTraitJDB)table;
        }
        return traits;
    }

    static ClientTraitJConfig GetTrait(TraitConfigPacket packet, int restaurantIndex)
    {
        var what = $"traits[{packet.name}]";
        var trait = new ClientTraitJConfig();
        ClientTraitJConfig.IWriteAccess write = trait;
        write.Id = write.Name = packet.name ?? "";
        write.OrdersCount = Need(packet.ordersCount, $"{what}.ordersCount").ToVector2Int();
        write.TableDelay = Need(packet.tableDelay, $"{what}.tableDelay").ToVector2();
        write.OrdersPeriod = Need(packet.ordersPeriod, $"{what}.ordersPeriod").ToVector2();
        TryAddViewType(packet.view1, write.Views);
        TryAddViewType(packet.view2, write.Views);
        Need(packet.restaurants, $"{what}.restaurants");
        ReadOrdersForRestaurant(packet, restaurantIndex, trait);
        trait.Validate();
        return trait;
    }

    /// <param name="restaurantIndex">Counted from 0.</param>
    public static void ReadOrdersForRestaurant(TraitConfigPacket packet, int restaurantIndex, ClientTraitJConfig trait)
    {
        var orders = packet.restaurants?.FirstOrDefault(r => r.restaurant == restaurantIndex + 1)?.orders ?? [];
        foreach (var one in orders)
        {
            var order = new ClientTraitJConfig.JOrder();
            ClientTraitJConfig.JOrder.IWriteAccess write = order;
            var hasItems = TryAddItem(one.code1, write.Items) | TryAddItem(one.code2, write.Items);
            if (!hasItems)
                continue;
            write.Priority = one.priority;
            write.Weight = one.weight;
            ((ClientTraitJConfig.IWriteAccess)trait).Orders.Add(order);
        }
    }

    public static bool TryAddViewType(ClientViewType view, List<ClientViewType> views)
    {
        if (view == ClientViewType.Unknown)
            return false;
        views.Add(view);
        return true;
    }

    public static bool TryAddItem(ItemCode item, List<ItemCode> items)
    {
        if (item == ItemCode.Unknown)
            return false;
        items.Add(item);
        return true;
    }

    /// <inheritdoc cref="ToGameConfig(GameConfigPacket, DatabasesContext)"/>
    public static LevelsJDB GetLevels(GameConfigPacket packet, Dictionary<string, ClientTraitJDB> traits, RestaurantDB restaurants)
    {
        var table = new LevelsJDB();
        if (packet.levels == null || traits.Count == 0)
            return table;
        try
        {
            ((LevelsJDB.IWriteAccess)table).SetLevels(Array.ConvertAll(packet.levels, level => GetLevel(level, traits, restaurants)));
        }
        catch (ArgumentException e)
        {
            throw new InvalidDataException(e.Message, e);
        }
        return table;
    }

    static LevelJConfig GetLevel(LevelConfigPacket packet, Dictionary<string, ClientTraitJDB> traits, RestaurantDB restaurants)
    {
        var variant = packet.variants is [{ } first, ..] ? first : throw Missing($"levels[{packet.id}].variants");
        var restaurant = restaurants.GetRestaurant(packet.id)
            ?? throw new InvalidDataException($"There is a level {packet.id}, but no restaurant {packet.id.Restaurant}.");
        var target = Need(variant.target, $"levels[{packet.id}].target");
        var guests = traits[restaurant.Id];
        var level = new LevelJConfig
        {
            Duration = variant.duration >= 1 ? variant.duration : UsualDuration,
            Difficulty = variant.difficulty,
        };
        LevelJConfig.IWriteAccess write = level;
        write.Number = packet.id;
        write.TargetConfig = new(target.target, target.amount);
        write.ConstraintsConfig = new(variant.constraints ?? []);
        write.SequenceConfig = new(Array.ConvertAll(variant.clients ?? [], client => GetClient(client, guests, packet.id)));
        if (write.SequenceConfig.Data.All(static client => client.TraitId == null))
            throw new InvalidDataException($"Nobody comes to level {packet.id}: it names no guest that exists.");
        level.Validate();
        return level;
    }

    static ClientSequenceJConfig.ClientSequenceElement GetClient(LevelClientConfigPacket packet, ClientTraitJDB traits, LevelId level)
    {
        var what = $"levels[{level}].clients[{packet.name}].timeToArrive";
        var arrival = Need(packet.timeToArrive, what);
        var time = arrival.grouped ? default : Need(arrival.time, $"{what}.time").ToVector2Int();
        return new(traits.GetByName(packet.name)?.Id, time, arrival.grouped,
            packet.preDishChance, packet.vendingChance, packet.photoChance, packet.toiletChance, packet.heaterChance, packet.buffetChance);
    }

    public static OutfitCatalog GetOutfit(OutfitItemConfigPacket[]? items, AgentType character)
    {
        var catalog = new OutfitCatalog();
        var color = 1;
        catalog.SetItems(Array.ConvertAll(items ?? [], item => CreateOutfitItem(item, character, ref color)));
        return catalog;
    }

    /// <param name="color">The number of the next skin. Skins are numbered in their order.</param>
    public static OutfitItem CreateOutfitItem(OutfitItemConfigPacket packet, AgentType character, ref int color)
    {
        Need(packet.iconRef, $"outfit[{packet.id}].iconRef");
        return packet.slot == OutfitSlot.Skin ? new OutfitColorItem(packet, character, color++) : new OutfitItem(packet, character);
    }

    public static CompetitiveEventsSequence GetEvent(CompetitiveEventsSequencePacket packet)
    {
        var events = new Dictionary<string, TournamentEventConfig>();
        foreach (var one in packet.events ?? [])
        {
            var tournament = Need(one.tournament, $"events[{one.id}].tournament");
            var weights = new Dictionary<int, DoubleListValue>();
            foreach (var league in tournament.levels ?? [])
                weights[league.difficulty] = new(league.opponentWeights ?? []);
            events[one.id ?? ""] = new()
            {
                Id = one.id ?? "",
                Collectable = tournament.collectable,
                ParticipantsCount = tournament.participantsCount,
                PointsTarget = tournament.pointsTarget,
                EasyMultiplier = tournament.easyMultiplier,
                HardMultiplier = tournament.hardMultiplier,
                Rewards = one.rewards ?? [],
                OpponentWeights = weights,
            };
        }
        return new() { VictoriesToUpgrade = packet.victoriesToUpgrade, FailuresToDowngrade = packet.failuresToDowngrade, Events = events };
    }

    public static TournamentOpponentsConfig GetConfig(TournamentBotsPacket packet) => new((packet.traits ?? [])
        .GroupBy(bot => bot.difficulty, GetProfile).ToDictionary(group => group.Key, group => group.ToArray()));

    static TournamentBotProfile GetProfile(TournamentTraitPacket bot)
    {
        return new()
        {
            Id = bot.id ?? "",
            SessionsPerDay = Need(bot.sessionsPerDay, $"bots[{bot.id}].sessionsPerDay").ToIntRange(),
            SessionDurationMinutes = Range(bot.sessionDurationMinutes, nameof(bot.sessionDurationMinutes)),
            SessionIntervalMinutes = Range(bot.sessionIntervalMinutes, nameof(bot.sessionIntervalMinutes)),
            TimePerLevelMinutes = Range(bot.timePerLevelMinutes, nameof(bot.timePerLevelMinutes)),
            TablesPerLevel = Range(bot.tablesPerLevel, nameof(bot.tablesPerLevel)),
            LikesPerLevel = Range(bot.likesPerLevel, nameof(bot.likesPerLevel)),
            SmilesPerLevel = Range(bot.smilesPerLevel, nameof(bot.smilesPerLevel)),
            VictoryChance = Range(bot.victoryChance, nameof(bot.victoryChance)),
        };

        DoubleRange Range(RangeDouble? range, string name) => Need(range, $"bots[{bot.id}].{name}").ToDoubleRange();
    }

    static T Need<T>(T? part, string name) where T : class => part ?? throw Missing(name);

    static InvalidDataException Missing(string name) => new($"The configuration has no \"{name}\".");
}
