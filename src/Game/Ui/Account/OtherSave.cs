using System.Threading;
using Game.Background;
using Game.Config;
using Services.Storage;
using SVCore;
using Varnholt.Tools;

namespace Game.Ui;

/// <summary>
/// Another save than the one that is being played: somebody has put it into the player's folder while the game ran, such as a backup. The
/// player chooses which one stays, and the game goes on with it.
/// </summary>
static class OtherSave
{
    static IStorageService Storage => AppServicesHost.Storage;

    public static async Task DecideAsync(CancellationToken token)
    {
        while (Storage.OtherSave.Value is { } found)
        {
            var other = await SaveSummary.ReadAsync(found);
            if (await IsWantedAsync(other, token) is not { } isWanted)
                return;
            if (!await Storage.SaveDirty())
            {
                await TellAsync(LocKeys.UI.WindowSyncProgressUnknownError, token);
                return;
            }
            // Now the other save lies beside the present one, where nobody changes it. If the player was asked about another one, that has
            // come too late.
            if (Storage.OtherSave.Value is not { } file || await SaveSummary.ReadAsync(file) != other)
                continue;
            if (isWanted)
                await PlayAsync(file, token);
            else
                await Storage.GiveUpOtherSaveAsync(file);
            return;
        }
    }

    /// <returns>Null when the player does not want to decide now.</returns>
    static async Task<bool?> IsWantedAsync(SaveSummary? other, CancellationToken token)
    {
        if (other == null)
        {
            await TellAsync(LocKeys.UI.WindowOtherSaveUnreadable, token);
            return false;
        }
        string[] answers =
        [
            Describe(LocKeys.UI.WindowOtherSaveThisOne, SaveSummary.Present),
            Describe(LocKeys.UI.WindowOtherSaveOtherOne, other.Value),
        ];
        var answer = await Dialogs.AskAsync(LocKeys.UI.WindowOtherSaveWhichStays.Localize(), answers, pauseGame: true, token: token);
        return answer < 0 ? null : answer == 1;
    }

    static Task TellAsync(LocKey text, CancellationToken token) => Dialogs.TellAsync(text, pauseGame: true, token: token);

    static string Describe(LocKey answer, SaveSummary save) => answer.Localize(save.Level, save.Coins, save.SavedAt);

    static async Task PlayAsync(string file, CancellationToken token)
    {
        StorageReplacement result;
        using (CoreHub.Input.Disable(file))   // whatever the player did now would be lost
            result = await Storage.ReplaceAsync(file);
        if (result == StorageReplacement.Done)
        {
            await AppServicesHost.LoadOtherSaveAsync();
            CoreHub.ContextManager.Get<CloudSaveContext>().ForgetCommonSave();
            CoreHub.States.RestartGame();
            return;
        }
        Prod.LogError($"[Storage] {file} is refused, and the present save stays: {result}");
        if (result == StorageReplacement.NotWritten)
        {
            await TellAsync(LocKeys.UI.WindowSyncProgressUnknownError, token);
            return;
        }
        await TellAsync(LocKeys.UI.WindowOtherSaveUnreadable, token);
        await Storage.GiveUpOtherSaveAsync(file);
    }
}
