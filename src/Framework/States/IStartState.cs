namespace SVCore;

/// <summary>The state with which the game begins, and to which a restart returns.</summary>
public interface IStartState
{
    /// <summary>Ends when the game has been loaded.</summary>
    Task StartGameAsync();
}
