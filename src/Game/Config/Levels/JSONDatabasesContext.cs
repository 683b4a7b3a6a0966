using Engine.Streams;
using Game.Background;
using SVCore;

namespace Game.Config;

/// <summary>The levels and guests of the configuration that is in force. It keeps nothing: every look sees the newest one.</summary>
public sealed class JSONDatabasesContext : BaseDataContext
{
    /// <exception cref="InvalidOperationException">There is no configuration yet.</exception>
    public DBProfile CurrentProfile => (AppServicesHost.GameConfig.Value ?? throw new InvalidOperationException("There is no configuration yet.")).GameProfile;

    public LevelsJDB LevelsJDB => CurrentProfile.LevelsJDB;

    /// <summary>An empty table for a restaurant that has none.</summary>
    public ClientTraitJDB GetClientTraitJDB(string restaurantId)
    {
        var tables = CurrentProfile.ClientTraitsByRestaurant;
        if (!tables.TryGetValue(restaurantId, out var table))
            tables[restaurantId] = table = new();
        return table;
    }

    /// <summary>Tells this context whenever there is a new configuration, and at once if wanted.</summary>
    public IObservable<JSONDatabasesContext> ObserveChanges(bool notifyCurrent)
    {
        var changes = AppServicesHost.GameConfig.Skip(1).Where(config => config != null).Select(_ => this);
        return notifyCurrent ? changes.StartWith(this) : changes;
    }
}
