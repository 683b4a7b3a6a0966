using System.Threading;

namespace Game.Level;

/// <summary>What happens between losing a level and its end.</summary>
public sealed class LevelFailFlow
{
    /// <summary>While it runs nobody else can end the level.</summary>
    public bool IsBusy { get; private set; }

    public Task<LevelFailOutcome> RunAsync(string sender, LevelEndReason reason, CancellationToken token) =>
        Task.FromResult(LevelFailOutcome.GameOver);
}
