using System.Threading;
using Game.Clients;

namespace Game.Equipment;

/// <summary>A guest who stands in a line or walks to it, and how the station serves him.</summary>
public sealed class QueuedClient(string clientId, ClientGroup? group, ClientHandle viewToken, WishServiceSession? wishToken)
{
    public string ClientId { get; } = clientId;

    /// <summary>The guest's friends; none when he came alone.</summary>
    public ClientGroup? Group { get; } = group;

    public ClientHandle ViewToken { get; } = viewToken;

    /// <summary>The wish that the station serves now, if it serves one.</summary>
    public WishServiceSession? WishToken { get; set; } = wishToken;

    /// <summary>True when he has got what he wanted here, or waits for it no longer.</summary>
    public bool IsDone => WishToken is { Wish.Result: not null };

    /// <summary>True while the player has tapped him, and that tap has helped nobody yet.</summary>
    public bool IsTapped { get; set; }

    /// <summary>Takes back what was asked for the guest, such as a table.</summary>
    public CancellationTokenSource? RequestCancellation { get; set; }

    public bool IsInGroupOf(QueuedClient other) => Group is { Id: not "" } && Group.Id == other.Group?.Id;
}
