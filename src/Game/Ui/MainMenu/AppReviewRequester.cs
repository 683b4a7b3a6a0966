using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using SVCore;
using Varnholt.Tools;

namespace Game.Ui;

/// <summary>Asks the player for his opinion. The shop from which he has the game can be such a service.</summary>
public interface IAppReviewService
{
    /// <summary>Ends when the player has answered, or was not asked. Fails when it does not work.</summary>
    Task AskAsync();
}

/// <summary>Asks the player once for his opinion. Where nobody collects opinions, he sees nothing of it.</summary>
public sealed class AppReviewRequester
{
    /// <summary>The service that collects opinions. A game that comes from no shop has none.</summary>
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
        var index = CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB.NumberToLinearIndex(level);
        CoreHub.Models.Get<PlayerModel>().SetAppReviewState(Math.Max(1, index));   // 0 would mean that nobody has asked him
    }
}
