using System.Threading;
using Game.Models;

namespace Game.Boosts;

/// <param name="IsFree">The player neither needs to have it nor loses it.</param>
public readonly record struct BoostUseRequest(BoostTypeEnum BoostType, bool IsFree, IBoostSourceView? Origin = null);

/// <summary>Shows on the screen how a boost is used.</summary>
public interface IBoostEffectsPlayer
{
    /// <summary>Ends when the boost begins to work.</summary>
    Task PlayAsync(BoostUseRequest request, CancellationToken token);
}
