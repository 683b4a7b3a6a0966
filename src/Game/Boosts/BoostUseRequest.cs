using System.Threading;
using Game.Models;

namespace Game.Boosts;

/// <summary>Asks for the use of a boost.</summary>
/// <param name="IsFree">The player need not own the boost, and keeps it if he does.</param>
/// <param name="Origin">What the player has tapped.</param>
public readonly record struct BoostUseRequest(BoostTypeEnum BoostType, bool IsFree, IBoostSourceView? Origin = null);

/// <summary>Shows on the screen how a boost is used.</summary>
public interface IBoostEffectsPlayer
{
    /// <summary>Shows how the boost is used. Ends when the boost begins to work.</summary>
    Task PlayAsync(BoostUseRequest request, CancellationToken token);
}
