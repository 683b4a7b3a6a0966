namespace Varnholt.Tools;

/// <summary>Marks a <see cref="BehaviourSingleton{T}"/> that can still be reached while the game ends.</summary>
public interface IAlwaysAccessibleOnQuit;
