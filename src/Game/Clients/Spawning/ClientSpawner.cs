using System.Diagnostics.CodeAnalysis;
using Game.Level;
using Varnholt.Tools.Collections;

namespace Game.Clients;

/// <summary>Brings the guests of a level into the restaurant, and offers the wish of each to the stations.</summary>
public sealed class ClientSpawner(GameSession session) : IClientRegistry
{
    readonly List<Client> _clients = [];

    /// <summary>Guests who are still to come, or on their way onto the screen.</summary>
    public int ClientsLeftToSpawn { get; private set; }

    public int SpawnedClients { get; private set; }

    public Client? FirstClient => _clients.Count > 0 ? _clients[0] : null;

    /// <summary>A guest has appeared.</summary>
    public void Add(Client client)
    {
        SpawnedClients++;
        _clients.Add(client);
        client.OnDestroyed.AddListener(() => { _clients.Remove(client); });
        session.Events.OnClientSpawned.Invoke(new(client));
    }

    public void FixedTick(double seconds)
    {
        if (!session.GameplayEffects.IsActive(FreezeKind.Freeze))
            for (var i = 0; i < _clients.Count; i++)
                Process(_clients[i]);
        foreach (var client in _clients)
            client.FixedTick(seconds);
    }

    /// <summary>Makes the next guest come now.</summary>
    public void ForceSpawn() { }

    /// <summary>Somebody is still to come, or not yet on his way out.</summary>
    public bool HasClients()
    {
        foreach (var client in _clients)
            if (client.IsBlockingLevelFinish.Value)
                return true;
        return ClientsLeftToSpawn > 0;
    }

    /// <summary>Lets everybody go at once.</summary>
    public void ReleaseAll()
    {
        foreach (var client in _clients.ToArray())
        {
            client.SetTimeScale(1);
            client.Release();
            client.Dispose();
        }
        _clients.Clear();
    }

    public bool TryGetClient(string id, [NotNullWhen(true)] out Client? client)
    {
        foreach (var one in _clients)
        {
            if (one.Id != id)
                continue;
            client = one;
            return true;
        }
        client = null;
        return false;
    }

    public void CopyClientsTo(List<Client> into) => into.AddRange(_clients);

    public void Dispose() => ReleaseAll();

    void Process(Client client)
    {
        if (!client.CanObtainWishToken)
            return;
        while (client.CurrentWish?.Precondition is { } rules && !Check(client, rules))
            client.SkipWish();
        if (client.HasWish)
            session.BindCurrentWish(client);
        else
            client.Kill();
    }

    /// <summary>Looks at the guest, and at those of his group who are there.</summary>
    bool Check(Client client, WishRouteTemplates rules)
    {
        using var groups = PooledList<ClientWishGroup>.Rent(client.Group?.Count ?? 1);
        groups.Add(new(client.Wishes, client.CurrentWishIndex));
        foreach (var id in client.Group?.MemberIds ?? [])
            if (id != client.Id && TryGetClient(id, out var member))
                groups.Add(new(member.Wishes, member.CurrentWishIndex));
        return rules.Check(groups);
    }
}
