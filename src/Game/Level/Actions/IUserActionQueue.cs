namespace Game.Level;

/// <summary>Takes the actions of the player, and gives them to the stations in their steps.</summary>
public interface IUserActionQueue
{
    /// <summary>Actions for the present step of the level. A station that acts on one removes it.</summary>
    List<UserAction> Released { get; }

    void Enqueue(UserAction action);
}
