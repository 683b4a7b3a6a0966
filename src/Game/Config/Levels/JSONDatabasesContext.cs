using Engine.Streams;
using Game.Background;
using SVCore;

namespace Game.Config;

/// <summary>
/// The levels and guests of the present configuration. Ask here each time: a new configuration can come while the game runs.
/// </summary>
public sealed class JSONDatabasesContext : BaseDataContext
{
    /// <exception cref="InvalidOperationException">There is no configuration yet.</exception>
    public DBProfile CurrentProfile =>
        AppServicesHost.GameConfig.Value?.GameProfile ?? throw new InvalidOperationException("There is no configuration yet.");

    public LevelsJDB LevelsJDB => CurrentProfile.LevelsJDB;

    /// <summary>The kinds of guests of a restaurant. The table is empty when the configuration has none.</summary>
    public ClientTraitJDB GetClientTraitJDB(string restaurantId)
    {
        var tables = CurrentProfile.ClientTraitsByRestaurant;
        if (tables.TryGetValue(restaurantId, out var known))
            return known;
        var table = new ClientTraitJDB();
        tables.Add(restaurantId, table);
        return table;
    }

    /// <summary>Tells whenever there is a new configuration.</summary>
    /// <param name="notifyCurrent">Tells at once as well.</param>
    public IObservable<JSONDatabasesContext> ObserveChanges(bool notifyCurrent)
    {
        var changes = AppServicesHost.GameConfig.Skip(1).Where(config => config != null).Select(_ => this);
        return notifyCurrent ? changes.StartWith(this) : changes;
    }
}
