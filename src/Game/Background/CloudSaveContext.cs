using System.IO;
using System.Threading;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Tutorial;
using Game.Ui;
using Services.Network;
using Services.Storage;
using SVCore;
using Varnholt.Tools;
using ProgressData = Services.Network.CommandSaveGameSet.ProgressData;

namespace Game.Background;

/// <summary>
/// Keeps a copy of the player's save on the server, and goes on with it when he has come further somewhere else. Where neither
/// goes on from the other, he is asked which one stays.
/// </summary>
public sealed class CloudSaveContext : BaseDataContext
{
    /// <summary>The account with which this computer last had the same save, and how far that was.</summary>
    const string CommonAccountKey = "cloud-save.account", CommonLevelKey = "cloud-save.level", CommonTimeKey = "cloud-save.time";

    /// <summary>What was last on its way there. The answer can get lost.</summary>
    const string SentKey = "cloud-save.sent";

    /// <summary>Seconds of play that nobody gives up without a word, even if no level was won in them.</summary>
    const int WorthAsking = 600;

    /// <summary>A save of an earlier level is not worth the first upload.</summary>
    [Authored] public LevelId MinLevelIdForSync = LevelId.First;

    (string Account, ProgressData Progress)? _lastSynced;
    bool _isStartDue;   // the start did not wait for the server's answer

    static NetworkService Network => AppServicesHost.Network;

    static IStorageService Storage => AppServicesHost.Storage;

    static string Account => Network.AccountId.Value;

    /// <summary>The player has signed in to another account since he began this save, and has not taken it there.</summary>
    static bool IsOfAnotherAccount => Storage.Get<AccountSettingsData>().BoundAccountId.Value is not (null or "") and var owner && owner != Account
        && Preferences.GetText(CommonAccountKey) != Account;

    /// <summary>While the game starts: nobody is asked anything.</summary>
    /// <returns>False when there was nothing to do.</returns>
    public async Task<bool> InitialProgressSyncAsync(StatusCallback? status, CancellationToken token)
    {
        _isStartDue = true;
        if (Network.State.Value != NetworkState.Authenticated)
            return false;
        var hasSynced = await SyncProgressCoreAsync(allowDialogs: false, status, token);
        _isStartDue = false;
        return hasSynced;
    }

    /// <summary>
    /// From the main menu, but not in the middle of a lesson. The save of one account never goes to another. Who has not signed in only syncs at the start,
    /// or here if the server was too slow for that.
    /// </summary>
    /// <inheritdoc cref="InitialProgressSyncAsync"/>
    public async Task<bool> SyncProgressAsync(CancellationToken token)
    {
        if (Network.State.Value != NetworkState.Authenticated || (Network.Auth.ProfileMode == ProfileMode.Anonymous && !_isStartDue) || IsOfAnotherAccount
            || GetContext<TutorialContext>().HasActivateTutorial)
            return false;
        var hasSynced = await SyncProgressCoreAsync(allowDialogs: true, null, token);
        _isStartDue = false;   // not when the player has left the menu before the answer came
        return hasSynced;
    }

    public static ProgressData GetLocalProgress() =>
        new(LevelIdToLinearProgress(CoreHub.Models.Get<ProgressModel>().Current.Value), Storage.SerializedTotalPlayTime);

    /// <summary>3-12 is 3012.</summary>
    public static long LevelIdToLinearProgress(LevelId level) => level.Restaurant * 1000L + level.Level;

    public static LevelId LinearProgressToLevelId(long progress) => new((int)(progress / 1000), (int)(progress % 1000));

    async Task<bool> SyncProgressCoreAsync(bool allowDialogs, StatusCallback? status, CancellationToken token)
    {
        var account = Account;
        var meta = await Network.SendAsync(new CommandSaveGameMetaGet(), token: token);
        if (!await Storage.SaveDirty())
            return false;   // what is uploaded is the file, and that knows less than the player
        if (Account != account)
            return false;   // the answer was about another one's save
        var local = GetLocalProgress();
        if (meta.IsFailed)
        {
            // Any other failure says nothing about the copy on the server, which may be the better one.
            if (meta.Error?.Code != NetworkErrorCode.NoSave || local.ApproxLess(new(LevelIdToLinearProgress(MinLevelIdForSync), 0)))
                return false;
            await UploadProgressAsync(local, status, token);
            return true;
        }
        var remote = InLevelsOfThisGame(meta.Progress);
        if (remote.ApproxEquals(local))
        {
            Remember(local);   // the answer to an upload may have been lost
            return false;
        }
        var isRemoteWanted = remote.ApproxGreater(local);
        // What was taken from there a moment ago, and is less than was said, would be taken again and again.
        if (isRemoteWanted && _lastSynced == (Account, remote))
            return false;
        // Whoever changes to an account wants what he has there.
        if (MustPlayerDecide(local, remote) && !(isRemoteWanted && IsOfAnotherAccount))
        {
            if (!allowDialogs || await AskWhichStaysAsync(local, remote, token) is not { } answer)
                return false;
            (isRemoteWanted, allowDialogs) = (answer, false);   // he knows what comes
        }
        if (isRemoteWanted)
            await RestoreProgressAsync(meta, remote, allowDialogs, status, token);
        else
            await UploadProgressAsync(local, status, token);
        return true;
    }

    /// <summary>Where the player would stand with that save here. A level that only another version has would be ahead for ever.</summary>
    static ProgressData InLevelsOfThisGame(ProgressData progress) => new(LevelIdToLinearProgress(GetContext<JSONDatabasesContext>().LevelsJDB
        .ValidateLevelExistence(LinearProgressToLevelId(progress.Progress), LevelSearchDirection.Both)), progress.ProgressStep);

    static string Describe(ProgressData sent) => $"{Account} {sent}";

    static bool MustPlayerDecide(ProgressData local, ProgressData remote)
    {
        var (level, time) = (LevelIdToLinearProgress(LevelId.First), 0);
        if (Preferences.GetText(CommonAccountKey) == Account)
            (level, time) = (Preferences.GetInt(CommonLevelKey), Preferences.GetInt(CommonTimeKey));
        // If the server has less than it had, he has chosen that at another computer.
        return (HasGoneOn(local) || remote.ApproxLess(local)) && HasGoneOn(remote) && local.Progress != remote.Progress && Preferences.GetText(SentKey) != Describe(remote);

        bool HasGoneOn(ProgressData save) => save.Progress != level || save.ProgressStep > time + WorthAsking;
    }

    /// <returns>Whether it is that of the server; none when the player does not want to decide now.</returns>
    static async Task<bool?> AskWhichStaysAsync(ProgressData local, ProgressData remote, CancellationToken token)
    {
        var answer = await Dialogs.AskAsync(LocKeys.UI.WindowSyncProgressWhichStays.Localize(),
        [
            LocKeys.UI.WindowSyncProgressThisOne.Localize(LinearProgressToLevelId(local.Progress)),
            LocKeys.UI.WindowSyncProgressOtherOne.Localize(LinearProgressToLevelId(remote.Progress)),
        ], pauseGame: true, token: token);
        return answer < 0 ? null : answer == 1;
    }

    async Task UploadProgressAsync(ProgressData local, StatusCallback? status, CancellationToken token)
    {
        if (_lastSynced == (Account, local))
            return;
        CommandSaveGameSet upload;
        try
        {
            upload = new(local, Storage.CatalogPath);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Prod.LogError($"[Storage] The save does not get to the server: {error.Message}", this);
            return;
        }
        Preferences.Set(SentKey, Describe(local));
        Preferences.Save();
        await SendAsync(upload, local, status).WaitAsync(token);
    }

    /// <summary>Goes on when nobody waits for it any more: a later save must not arrive before this one.</summary>
    async Task SendAsync(CommandSaveGameSet upload, ProgressData local, StatusCallback? status)
    {
        if ((await Network.SendAsync(upload, status)).IsSuccess && Preferences.GetText(SentKey) == Describe(local))
            Remember(local);
    }

    async Task RestoreProgressAsync(SaveGameMeta meta, ProgressData progress, bool allowDialogs, StatusCallback? status, CancellationToken token)
    {
        if (!meta.HasNoCooldown)
            return;
        var download = await Network.SendAsync(new CommandSaveGameGet(meta), status, token);
        if (download.IsFailed)
            return;
        if (await Storage.ReplaceAsync(download.Path!) is var result and not StorageReplacement.Done)
            Prod.LogError($"[Storage] The save of the server is refused, and the one on this computer stays: {result}", this);
        else
            await GoOnWithNewSaveAsync(progress, allowDialogs);
        File.Delete(download.Path!);
    }

    /// <summary>It lies on the disk already. Nothing may stop it half-way, so it takes no token.</summary>
    async Task GoOnWithNewSaveAsync(ProgressData progress, bool tellsPlayer)
    {
        if (tellsPlayer)
            await Dialogs.TellAsync(LocKeys.Common.SaveSyncComplete, pauseGame: true);
        if (CoreHub.ContextManager.Contains<GameSessionContext>())
            GetContext<GameSessionContext>().StopSession();
        CoreHub.Models.BeginDataReplacement();
        try
        {
            await AppServicesHost.StartStorageAsync();
        }
        finally
        {
            CoreHub.Models.EndDataReplacement();
        }
        Remember(progress);
        CoreHub.States.RestartGame();
    }

    void Remember(ProgressData progress)
    {
        _lastSynced = (Account, progress);
        Preferences.Set(CommonAccountKey, Account);
        Preferences.Set(CommonLevelKey, (int)progress.Progress);
        Preferences.Set(CommonTimeKey, (int)progress.ProgressStep);
        Preferences.Save();
    }
}
