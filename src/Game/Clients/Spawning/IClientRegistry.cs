using System.Diagnostics.CodeAnalysis;

namespace Game.Clients;

/// <summary>The guests who are in the restaurant.</summary>
public interface IClientRegistry : IDisposable
{
    bool TryGetClient(string id, [NotNullWhen(true)] out Client? client);

    /// <summary>In the order in which they came.</summary>
    void CopyClientsTo(List<Client> into);

    Client? FirstClient { get; }
}
