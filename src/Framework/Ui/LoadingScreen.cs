using Engine;

namespace SVCore;

/// <summary>What the player sees while the game is loaded.</summary>
public sealed class LoadingScreen : Behaviour;
