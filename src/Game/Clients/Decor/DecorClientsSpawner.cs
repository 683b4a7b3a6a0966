using System.Linq;
using System.Diagnostics.CodeAnalysis;
using Engine;
using Game.Config;
using Game.World;
using Varnholt.Tools;

namespace Game.Clients;

/// <summary>Lets visitors come into a restaurant where nobody plays, now and then.</summary>
public sealed class DecorClientsSpawner(ClientViewsDB viewsDB, RestaurantView restaurant) : IDisposable
{
    const float ShortestInterval = 2, LongestInterval = 20;   // seconds

    readonly Dictionary<string, ClientView> _templates = [];
    double _nextSpawnTime;
    bool _isReady;

    /// <summary>Nobody comes before this has ended. A figure that cannot be loaded holds up none of the others.</summary>
    public async Task PreloadViewsAsync()
    {
        foreach (var config in viewsDB.AsEnumerable())
        {
            try
            {
                _templates[config.Id] = await config.LoadViewAsync();
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }
        _isReady = _templates.Count > 0;
    }

    /// <summary>False when it is not yet time for another one, or the restaurant is gone.</summary>
    public bool TrySpawn([NotNullWhen(true)] out DecorClient? visitor)
    {
        visitor = null;
        if (!_isReady || !restaurant.IsAlive() || Time.Now < _nextSpawnTime || !_templates.TryGetValue(viewsDB.GetRandom().Id, out var template))
            return false;
        _nextSpawnTime = Time.Now + Engine.Random.Range(ShortestInterval, LongestInterval);
        var view = template.Spawn<ClientView>(restaurant.ClientsSpawnPosition, Quaternion.Identity, restaurant.Transform, activated: true)!;
        view.SceneObject.Name = "Decor client";
        var client = visitor = view.SceneObject.Add<DecorClient>();
        client.OnDestroyed.AddListener(client.Dispose);
        client.Initialize(view);
        return true;
    }

    public void Dispose()
    {
        _isReady = false;
        _templates.Clear();
    }
}
