using System.Linq;
using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Game.Config;
using Services.Content;
using SVCore;
using Varnholt.Tools;

namespace Game.Background;

/// <summary>
/// Fetches what is missing for the next restaurants, one request after the other. Whoever asks for no more than is on its way already waits
/// for that. A game that has everything is ready at once.
/// </summary>
public sealed class RemoteDependenciesContext : BaseDataContext
{
    /// <summary>What every restaurant needs.</summary>
    [Authored] public string[] CommonDependencies = [];

    readonly List<DependenciesRequest> _scheduledRequests = [];   // the first one is being loaded
    RestaurantDB _restaurants = null!;

    /// <param name="restaurant">The last one that is needed, counted from 1.</param>
    /// <param name="onError">Called instead of <paramref name="onComplete"/> when it cannot be had now.</param>
    /// <returns>Disposed, the caller hears nothing more. What is on its way comes all the same.</returns>
    public IDisposable EnqueueDependenciesLoad(int restaurant, Action<StartupProgressInfo>? onProgress = null, Action? onError = null, Action? onComplete = null)
    {
        var request = new DependenciesRequest(restaurant, onProgress, onError, onComplete);
        if (_scheduledRequests.Find(scheduled => scheduled.Restaurant >= restaurant) is { } covering)
        {
            covering.Attach(request);
            return Disposable.Create(() => Withdraw(covering, request));
        }
        _scheduledRequests.Add(request);
        if (_scheduledRequests.Count == 1)
            LoadAllAsync(GetOnDeactivateCancellationToken()).Forget();
        return Disposable.Create(() => Withdraw(request, request));
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _restaurants = GetContext<DatabasesContext>().RestaurantDB;
    }

    void Withdraw(DependenciesRequest target, DependenciesRequest source)
    {
        target.Detach(source);
        if (!target.IsWanted && _scheduledRequests.IndexOf(target) > 0)
            _scheduledRequests.Remove(target);
    }

    /// <summary>A request that fails makes room for the next one.</summary>
    async Task LoadAllAsync(CancellationToken token)
    {
        while (_scheduledRequests.Count > 0)
        {
            var request = _scheduledRequests[0];
            var isThere = false;
            try
            {
                await LoadAsync(request, token);
                isThere = true;
            }
            catch (Exception error)
            {
                if (!token.IsCancellationRequested)
                    Prod.LogException(error);
            }
            _scheduledRequests.Remove(request);
            if (isThere)
                request.OnComplete();
            else
                request.OnError();
        }
    }

    async Task LoadAsync(DependenciesRequest request, CancellationToken token)
    {
        await Wait.Update(token);   // nobody is answered before he has asked
        var needed = CollectDependencies(request.Restaurant).ToArray();
        if (!needed.All(Assets.Exists))
            await RemoteContent.WaitForCatalogAsync(token);
        var packs = needed.Select(RemoteContent.Locate).OfType<ContentPack>().Distinct().ToArray();
        if (packs.Sum(static pack => pack.Size) is > 0 and var size)
        {
            var download = RemoteContent.Download(packs, token);
            while (true)
            {
                var done = download.BytesDownloaded;
                request.OnProgress(new((float)((double)done / size), size, done));
                if (download.Task.IsCompleted)
                    break;
                await Wait.NextFrame(token);
            }
            await download.Task;
        }
        request.OnProgress(new(1));
    }

    IEnumerable<string> CollectDependencies(int restaurant)
    {
        foreach (var key in CommonDependencies)
            yield return key;
        for (var number = 1; number <= restaurant; number++)
            if (_restaurants.GetRestaurant(number) is { } config)
                foreach (var key in (string[])[config.TemplateKey, config.Preview.Address, config.Miniature.ViewRef.Address])
                    if (!string.IsNullOrEmpty(key))
                        yield return key;
    }
}
