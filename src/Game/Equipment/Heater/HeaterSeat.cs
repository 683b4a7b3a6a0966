using Game.Clients;

namespace Game.Equipment;

/// <summary>One seat of the bench before the fire. Who comes with others leaves with them, so the others' seats matter too.</summary>
/// <param name="index">From the one that is nearest to the fire.</param>
/// <param name="warmUpSeconds">How long it takes to get warm here.</param>
sealed class HeaterSeat(int index, double warmUpSeconds)
{
    public int Index { get; } = index;

    /// <summary>The guest for whom it is kept or who has it; none while it is free.</summary>
    public string? ClientId { get; private set; }

    public string? GroupId { get; private set; }

    /// <summary>None until the guest is on his way to the seat.</summary>
    public ClientHandle? Body { get; private set; }

    /// <summary>The wish to get warm, until he is, and then the one to leave.</summary>
    public WishServiceSession? Wish { get; private set; }

    public ObservableCountdownTimer WarmUpTimer { get; } = new(warmUpSeconds);

    public bool IsSeated { get; private set; }

    public bool IsFree => ClientId == null;

    public bool IsWarm => IsSeated && WarmUpTimer.IsExpired;

    public bool IsInGroupOf(HeaterSeat other) => this == other || GroupId is { Length: > 0 } && GroupId == other.GroupId;

    public void Reserve(string clientId, ClientGroup? group) => (ClientId, GroupId) = (clientId, group?.Id);

    public void Take(QueuedClient client) => (Body, Wish) = (client.ViewToken, client.WishToken);

    public void BeginWarmUp()
    {
        IsSeated = true;
        WarmUpTimer.Restart();
    }

    /// <summary>He is warm, and may leave.</summary>
    public void ReleaseWish()
    {
        Wish?.Dispose();
        Wish = null;
    }

    public void Leave(WishServiceSession wish) => (IsSeated, Wish) = (false, wish);

    public void Clear()
    {
        WarmUpTimer.Expire();
        (ClientId, GroupId, Body, Wish, IsSeated) = (null, null, null, null, false);
    }
}
