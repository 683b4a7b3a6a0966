using System.Diagnostics.CodeAnalysis;
using Engine;
using Game.Config;
using Game.World;
using Varnholt.Tools;

namespace Game.Clients;

/// <summary>Lets visitors come into a restaurant where nobody plays, and loads the figure of the next one meanwhile.</summary>
public sealed class DecorClientsSpawner(ClientViewsDB viewsDB, RestaurantView restaurant) : IDisposable
{
    const float ShortestInterval = 2, LongestInterval = 20;   // seconds

    ClientViewConfig? _next;
    ClientView? _nextView;   // null until its pictures are there
    double _nextSpawnTime;
    bool _isDisposed;

    /// <summary>
    /// Chooses who comes next. Nobody comes before this has ended. When a figure cannot be loaded, another one takes its place.
    /// </summary>
    public async Task PrepareNextAsync()
    {
        for (var i = 0; i < viewsDB.Count && _nextView == null && !_isDisposed; i++)
        {
            _next = viewsDB.GetRandom();
            try
            {
                var view = await _next.ExpectAsync();
                if (view.Figure is { } figure && !_isDisposed)
                    await figure.PrepareAsync();
                if (!_isDisposed)
                    _nextView = view;
            }
            catch (Exception error)
            {
                Log.Exception(error);
                DismissNext();
            }
        }
        viewsDB.ForgetUnexpected();   // the figures of visitors who have left
    }

    /// <summary>Lets a visitor come. False when it is not yet time for another one, or the restaurant is gone.</summary>
    public bool TrySpawn([NotNullWhen(true)] out DecorClient? visitor)
    {
        visitor = null;
        if (_nextView is not { } template || _next is not { } look || !restaurant.IsAlive() || Time.Now < _nextSpawnTime)
            return false;
        _nextSpawnTime = Time.Now + Engine.Random.Range(ShortestInterval, LongestInterval);
        var view = template.Spawn<ClientView>(restaurant.ClientsSpawnPosition, Quaternion.Identity, restaurant.Transform, activated: true)!;
        view.SceneObject.Name = "Decor client";
        visitor = view.SceneObject.Add<DecorClient>();
        visitor.OnDestroyed.AddListener(visitor.Dispose);
        visitor.OnDestroyed.AddListener(look.Dismiss);
        visitor.Initialize(view);
        _next = null;
        _nextView = null;
        PrepareNextAsync().Forget();
        return true;
    }

    void DismissNext()
    {
        _next?.Dismiss();
        _next = null;
        _nextView = null;
    }

    public void Dispose()
    {
        _isDisposed = true;
        DismissNext();
    }
}
