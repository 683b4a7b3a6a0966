namespace Game.World;

/// <summary>Marks what the player can touch in the world. It stands beside a collider.</summary>
public interface IRayReceiver;
