using System.Diagnostics.CodeAnalysis;
using Game.Config;

namespace Game.Clients;

/// <summary>The guests who are in the restaurant, and the plan by which they come.</summary>
public interface IClientRegistry : IDisposable
{
    bool TryGetClient(string id, [NotNullWhen(true)] out Client? client);

    /// <summary>Seconds of the level in which guests could do something: while they are frozen, this clock stands still.</summary>
    double GuestTime { get; }

    /// <summary>True when this guest is in the plan and has not come yet.</summary>
    bool IsExpected(string id);

    ClientSequenceJConfig.DerandomizedSequence Sequence { get; }

    /// <summary>Sends everybody away and begins anew with this plan.</summary>
    void Restart(ClientSequenceJConfig.DerandomizedSequence sequence);

    /// <summary>Adds all guests who are here to a list, in the order in which they came.</summary>
    void CopyClientsTo(List<Client> into);

    Client? FirstClient { get; }
}
