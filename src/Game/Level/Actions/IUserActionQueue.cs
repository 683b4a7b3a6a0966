namespace Game.Level;

/// <summary>Takes what the player does, and gives it to the stations in their steps.</summary>
public interface IUserActionQueue
{
    /// <summary>Whoever acts on an entry takes it out.</summary>
    List<UserAction> Released { get; }

    void Enqueue(UserAction action);
}
