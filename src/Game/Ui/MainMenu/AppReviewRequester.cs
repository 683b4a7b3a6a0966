using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using SVCore;
using Varnholt.Tools;

namespace Game.Ui;

/// <summary>Whoever asks the player for his opinion, such as the shop from which he has the game.</summary>
public interface IAppReviewService
{
    /// <summary>Ends when the player has answered, or was not asked. Fails when it does not work.</summary>
    Task AskAsync();
}

/// <summary>Asks the player once for his opinion. Where nobody collects opinions, he sees nothing of it.</summary>
public sealed class AppReviewRequester
{
    /// <summary>None for a game that comes from no shop.</summary>
    public static IAppReviewService? Service { get; set; }

    public static bool CanRequestReview(LevelId level) => !CoreHub.Models.Get<PlayerModel>().HasReviewedApp
        && CoreHub.ContextManager.Get<DatabasesContext>().CalendarEventsConfig.IsUnlocked(CalendarFeatureNames.RateApp, level);

    public async Task RequestReviewAsync(LevelId level)
    {
        Log.Message("App review requested");
        try
        {
            await (Service?.AskAsync() ?? Task.CompletedTask);
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            Prod.LogError($"The player could not be asked for his opinion: {error.Message}", this);
        }
        CoreHub.Models.Get<PlayerModel>().SetAppReviewState(Math.Max(1, CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB.NumberToLinearIndex(level)));   // the first level counts as asked too
    }
}
