using Game.Clients;

namespace Game.Equipment;

/// <summary>A seat of the bench before the fire. Guests who come together leave together, so each seat knows its group.</summary>
/// <param name="index">The place of the seat on the bench, from the right.</param>
/// <param name="warmUpSeconds">How long a guest takes to get warm.</param>
sealed class HeaterSeat(int index, double warmUpSeconds)
{
    public int Index { get; } = index;

    /// <summary>The guest who has the seat or for whom it is kept; none while it is free.</summary>
    public string? ClientId { get; private set; }

    public string? GroupId { get; private set; }

    /// <summary>The guest himself, from when he is on his way to the seat.</summary>
    public ClientHandle? Body { get; private set; }

    /// <summary>The guest's wish to get warm, and when he is, the one to leave.</summary>
    public WishServiceSession? Wish { get; private set; }

    public ObservableCountdownTimer WarmUpTimer { get; } = new(warmUpSeconds);

    public bool IsSeated { get; private set; }

    public bool IsFree => ClientId == null;

    public bool IsWarm => IsSeated && WarmUpTimer.IsExpired;

    public bool IsInGroupOf(HeaterSeat other) => this == other || GroupId is { Length: > 0 } && GroupId == other.GroupId;

    public void Reserve(string clientId, ClientGroup? group)
    {
        ClientId = clientId;
        GroupId = group?.Id;
    }

    public void Take(QueuedClient client)
    {
        Body = client.ViewToken;
        Wish = client.WishToken;
    }

    public void BeginWarmUp()
    {
        IsSeated = true;
        WarmUpTimer.Restart();
    }

    /// <summary>Lets the guest go, because he is warm.</summary>
    public void ReleaseWish()
    {
        Wish?.Dispose();
        Wish = null;
    }

    public void Leave(WishServiceSession wish)
    {
        IsSeated = false;
        Wish = wish;
    }

    public void Clear()
    {
        WarmUpTimer.Expire();
        ClientId = null;
        GroupId = null;
        Body = null;
        Wish = null;
        IsSeated = false;
    }
}
