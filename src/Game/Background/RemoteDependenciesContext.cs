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
/// Downloads what is missing for the next restaurants, one request after the other. A request that needs no more than another one
/// waits for that one. A game that has everything is ready at once.
/// </summary>
public sealed class RemoteDependenciesContext : BaseDataContext
{
    /// <summary>The keys of all content that every restaurant needs.</summary>
    [Authored] public string[] CommonDependencies = [];

    readonly List<DependenciesRequest> _scheduledRequests = [];   // the first one is being loaded
    RestaurantDB _restaurants = null!;

    /// <summary>Asks for everything that the restaurants up to a number need.</summary>
    /// <param name="restaurant">The number of the last restaurant that is needed, counted from 1.</param>
    /// <param name="onError">Called instead of <paramref name="onComplete"/> when it cannot be downloaded now.</param>
    /// <returns>Dispose it to hear nothing more. What is on its way still comes.</returns>
    public IDisposable EnqueueDependenciesLoad(
        int restaurant, Action<StartupProgressInfo>? onProgress = null, Action? onError = null, Action? onComplete = null)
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

    /// <summary>Loads one request after the other. One that fails is answered, and the next one begins.</summary>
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
        await Wait.Update(token);   // the answer must not come before the call that asked for it has returned
        string[] needed = [.. CommonDependencies, .. _restaurants.GetContentKeys(request.Restaurant)];
        if (!needed.All(Assets.Exists))
            await RemoteContent.WaitForCatalogAsync(token);
        var packs = needed.Select(RemoteContent.Locate).OfType<ContentPack>().Distinct().ToArray();
        var size = packs.Sum(static pack => pack.Size);
        if (size > 0)
            await DownloadAsync(packs, size, request, token);
        request.OnProgress(new(1));
    }

    static async Task DownloadAsync(ContentPack[] packs, long size, DependenciesRequest request, CancellationToken token)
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
}
