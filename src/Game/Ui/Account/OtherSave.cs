using System.Threading;
using Game.Background;
using Game.Config;
using Game.Level;
using Game.Models;
using Services.Storage;
using SVCore;
using Varnholt.Tools;

namespace Game.Ui;

/// <summary>
/// Another save than the one that is being played: it comes from the server, or somebody has put it into the player's folder. The player
/// chooses which one stays, and the game goes on with it.
/// </summary>
static class OtherSave
{
    static IStorageService Storage => AppServicesHost.Storage;

    /// <returns>True for the other save, null when the player does not want to decide now.</returns>
    public static async Task<bool?> AskAsync(LocKey question, string thisOne, string otherOne, CancellationToken token)
    {
        var answer = await Dialogs.AskAsync(question.Localize(), [thisOne, otherOne], pauseGame: true, token: token);
        return answer < 0 ? null : answer == 1;
    }

    /// <summary>The level that comes next in another save. Null when this program cannot read it.</summary>
    public static async Task<LevelId?> FindLevelAsync(string file) =>
        await Storage.ReadFromAsync<ProgressSaveData>(file) is { } record
            ? ProgressModel.FindNextLevel(record, CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB)
            : null;

    /// <summary>
    /// Loads the save that has taken the place of the present one on the disk. The game has to restart with it. Nothing may stop this
    /// half-way, so it takes no token.
    /// </summary>
    public static async Task LoadAsync()
    {
        if (CoreHub.ContextManager.Contains<GameSessionContext>())
            CoreHub.ContextManager.Get<GameSessionContext>().StopSession();
        CoreHub.Models.BeginDataReplacement();
        try
        {
            await AppServicesHost.StartStorageAsync();
        }
        finally
        {
            CoreHub.Models.EndDataReplacement();
        }
    }

    /// <summary>Lets the player decide about a save that somebody has put into his folder while the game ran, such as a backup.</summary>
    public static async Task DecideAsync(CancellationToken token)
    {
        if (Storage.OtherSave.Value is not { } file)
            return;
        if (await FindLevelAsync(file) is not { } level)
        {
            await Dialogs.TellAsync(LocKeys.UI.WindowOtherSaveUnreadable, pauseGame: true, token: token);
            await Storage.GiveUpOtherSaveAsync(file);
            return;
        }
        var present = CoreHub.Models.Get<ProgressModel>().Current.Value;
        var isWanted = await AskAsync(
            LocKeys.UI.WindowOtherSaveWhichStays,
            LocKeys.UI.WindowOtherSaveThisOne.Localize(present),
            LocKeys.UI.WindowOtherSaveOtherOne.Localize(level), token);
        if (isWanted == false)
            await Storage.GiveUpOtherSaveAsync(file);
        else if (isWanted == true)
            await PlayAsync(file, token);
    }

    static async Task PlayAsync(string file, CancellationToken token)
    {
        StorageReplacement result;
        using (CoreHub.Input.Disable(file))   // whatever the player did now would be lost
            result = await Storage.ReplaceAsync(file);
        if (result == StorageReplacement.Done)
        {
            await LoadAsync();
            CoreHub.ContextManager.Get<CloudSaveContext>().ForgetCommonSave();
            CoreHub.States.RestartGame();
            return;
        }
        Prod.LogError($"[Storage] {file} is refused, and the present save stays: {result}");
        if (result == StorageReplacement.NotWritten)
        {
            await Dialogs.TellAsync(LocKeys.UI.WindowSyncProgressUnknownError, pauseGame: true, token: token);
            return;
        }
        await Dialogs.TellAsync(LocKeys.UI.WindowOtherSaveUnreadable, pauseGame: true, token: token);
        await Storage.GiveUpOtherSaveAsync(file);
    }
}
