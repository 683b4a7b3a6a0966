using System.Collections;
using Engine;
using Game.Clients;

namespace Game.Level;

/// <summary>
/// The stations of a session in one of its states. Their order is that of their steps, and says who comes first when two could
/// serve the same wish.
/// </summary>
public sealed class StationSet : IEnumerable<StationBase>, IDisposable
{
    readonly Dictionary<Type, List<StationBase>> _byType = [];
    readonly List<StationBase> _stations = [];
    GameSession? _session;

    public void Add(StationBase station)
    {
        _stations.Add(station);
        if (!_byType.TryGetValue(station.GetType(), out var alike))
        {
            alike = [];
            _byType.Add(station.GetType(), alike);
        }
        alike.Add(station);
    }

    public void AddRange(IEnumerable<StationBase> stations)
    {
        foreach (var station in stations)
            Add(station);
    }

    /// <summary>Joins two sets: the stations of the first, then those that only the second has.</summary>
    public static StationSet operator |(StationSet first, StationSet second)
    {
        var union = new StationSet();
        union.AddRange(first);
        foreach (var station in second)
            if (!union._stations.Contains(station))
                union.Add(station);
        return union;
    }

    public void Init(GameSession session)
    {
        _session = session;
        foreach (var station in _stations)
            station.Init(session);
    }

    /// <summary>Lets every station take a step of the model. One that fails is logged, and the others go on.</summary>
    public void FixedStep(double seconds)
    {
        foreach (var station in _stations)
        {
            try
            {
                station.FixedStep(seconds);
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }
    }

    public void FrameStep(double seconds)
    {
        foreach (var station in _stations)
            station.FrameStep(seconds);
    }

    public void Stop()
    {
        foreach (var station in _stations)
            station.Stop();
    }

    public void Dispose()
    {
        foreach (var station in _stations)
            station.Dispose();
    }

    /// <summary>The first station of exactly this class, or null.</summary>
    public T? Get<T>() where T : StationBase => _byType.TryGetValue(typeof(T), out var alike) ? (T)alike[0] : null;

    /// <summary>All stations of exactly this class.</summary>
    public IEnumerable<T> GetAll<T>() where T : StationBase
    {
        if (!_byType.TryGetValue(typeof(T), out var alike))
            yield break;
        foreach (var station in alike)
            yield return (T)station;
    }

    /// <summary>Offers the guest's wish to the stations unless one serves it already. When none does, the guest goes on without.</summary>
    public void BindCurrentWish(Client client)
    {
        if (!client.CanObtainWishToken)
            return;
        var request = new StationBase.WishRequest(client.Id, client.Group, client.Wishes, client.CurrentWishIndex,
            client.CanObtainViewToken, client.CreateViewToken, client.CanObtainWishToken, client.CreateWishToken);
        foreach (var station in _stations)
        {
            try
            {
                if (!station.TryBindWish(request))
                    continue;
                _session!.Events.OnClientWishBinded.Invoke(new(client, request.CurrentWish));
                return;
            }
            catch (Exception error)
            {
                Log.Exception(error);
                if (request.CanObtainViewToken)
                    client.ViewToken?.Dispose();
                client.EmergencyKillWishControlToken();
                // When the station had the wish already, the guest has gone on to his next one, which is not for this request.
                if (client.CurrentWishIndex != request.Index)
                    return;
            }
        }
        if (_session!.State != SessionState.Hold)   // behind the menu some stations are missing, such as the fireplace
            Log.Error($"Unable to bind wish {request.CurrentWish.DebugName}!");
        client.SkipWish();
    }

    public List<StationBase>.Enumerator GetEnumerator() => _stations.GetEnumerator();

    IEnumerator<StationBase> IEnumerable<StationBase>.GetEnumerator() => _stations.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => _stations.GetEnumerator();
}
