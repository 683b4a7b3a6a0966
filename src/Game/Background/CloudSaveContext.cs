using System.IO;
using System.Threading;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Shop;
using Game.Tutorial;
using Game.Ui;
using Services.Network;
using Services.Storage;
using SVCore;
using Varnholt.Tools;
using ProgressData = Services.Network.CommandSaveGameSet.ProgressData;

namespace Game.Background;

/// <summary>
/// Keeps a copy of the player's save on the server, and takes it over when the player has come further at another computer.
/// If he has played on at both, he is asked which save stays.
/// </summary>
public sealed class CloudSaveContext : BaseDataContext
{
    // Preferences that describe the last save which this computer and the server had in common.
    const string CommonAccountKey = "cloud-save.account";
    const string CommonLevelKey = "cloud-save.level";
    const string CommonTimeKey = "cloud-save.time";
    const string CommonPurchasesKey = "cloud-save.purchases";

    /// <summary>The preference that describes the last upload. The server may have it although its answer got lost.</summary>
    const string SentKey = "cloud-save.sent";

    /// <summary>Seconds of play that no player gives up without being asked, even if he won no level in them.</summary>
    const int WorthAsking = 600;

    /// <summary>The first level whose save is uploaded when the server has none.</summary>
    [Authored] public LevelId MinLevelIdForSync = LevelId.First;

    (string Account, ProgressData Progress)? _lastSynced;
    (string Account, ProgressData Progress)? _refused;   // what the server has said about a save that turned out to be of no use
    bool _isStartDue;   // the start has not come to an end with both saves, and the menu has to go on

    /// <summary>What has come of comparing both saves.</summary>
    enum SyncOutcome
    {
        /// <summary>Both are the same, or they cannot be compared.</summary>
        NothingToDo,

        /// <summary>The better save has taken the other's place, or is on its way.</summary>
        Synced,

        /// <summary>The next menu goes on: the player must decide, or the save of the server did not come.</summary>
        LeftToMenu,
    }

    static NetworkService Network => AppServicesHost.Network;

    static IStorageService Storage => AppServicesHost.Storage;

    static string Account => Network.AccountId.Value;

    static int Purchases => CoreHub.Models.Get<ShopModel>().PurchaseCount;

    static bool HasCommonSave => Preferences.GetText(CommonAccountKey) == Account;

    static int CommonPurchases => HasCommonSave ? Preferences.GetInt(CommonPurchasesKey) : 0;

    /// <summary>
    /// True when the player has bought something that the save of the server may lack. Without any purchase, a lost save has begun anew.
    /// </summary>
    static bool HasBought => Purchases != 0 && Purchases != CommonPurchases;

    /// <summary>
    /// True when this save belongs to another account: the player has signed in since he began it, and has not taken it along.
    /// </summary>
    static bool IsOfAnotherAccount
    {
        get
        {
            var owner = Storage.Get<AccountSettingsData>().BoundAccountId.Value;
            return !string.IsNullOrEmpty(owner) && owner != Account && !HasCommonSave;
        }
    }

    /// <summary>Compares both saves while the game starts, without asking the player anything.</summary>
    /// <returns>False when there was nothing to do.</returns>
    public async Task<bool> InitialProgressSyncAsync(StatusCallback? status, CancellationToken token)
    {
        _isStartDue = true;
        if (Network.State.Value != NetworkState.Authenticated)
            return false;
        var outcome = await SyncProgressCoreAsync(allowDialogs: false, status, token);
        _isStartDue = outcome == SyncOutcome.LeftToMenu;
        return outcome != SyncOutcome.NothingToDo;
    }

    /// <summary>
    /// Compares both saves from the main menu, but not in the middle of a lesson. The save of one account never goes to another.
    /// A player who has not signed in only syncs at the start, or here if the start could not.
    /// </summary>
    /// <inheritdoc cref="InitialProgressSyncAsync"/>
    public async Task<bool> SyncProgressAsync(CancellationToken token)
    {
        if (Network.State.Value != NetworkState.Authenticated || IsOfAnotherAccount || GetContext<TutorialContext>().HasActivateTutorial)
            return false;
        if (Network.Auth.ProfileMode == ProfileMode.Anonymous && !_isStartDue)
            return false;
        var outcome = await SyncProgressCoreAsync(allowDialogs: true, null, token);
        _isStartDue = outcome == SyncOutcome.LeftToMenu;   // stays true when the player has left the menu before the answer came
        return outcome != SyncOutcome.NothingToDo;
    }

    public static ProgressData GetLocalProgress() =>
        new(LevelIdToLinearProgress(CoreHub.Models.Get<ProgressModel>().Current.Value), Storage.SerializedTotalPlayTime);

    /// <summary>A level as one number, which grows with it: level 3-12 is 3012.</summary>
    public static long LevelIdToLinearProgress(LevelId level) => level.Restaurant * 1000L + level.Level;

    public static LevelId LinearProgressToLevelId(long progress) => new((int)(progress / 1000), (int)(progress % 1000));

    async Task<SyncOutcome> SyncProgressCoreAsync(bool allowDialogs, StatusCallback? status, CancellationToken token)
    {
        var account = Account;
        var meta = await Network.SendAsync(new CommandSaveGameMetaGet(), token: token);
        var purchases = Purchases;   // what is bought from here on may be missing in the file
        if (!await Storage.SaveDirty().WaitAsync(token))
            return SyncOutcome.NothingToDo;   // the file is uploaded, and it lacks what the player has done since it was written
        if (Account != account)
            return SyncOutcome.NothingToDo;   // the answer was about the save of another account
        var local = GetLocalProgress();
        if (meta.IsFailed)
        {
            // Only this failure says that the server has no save. After any other one, the save there may be the better one.
            if (meta.Error?.Code != NetworkErrorCode.NoSave || local.ApproxLess(new(LevelIdToLinearProgress(MinLevelIdForSync), 0)))
                return SyncOutcome.NothingToDo;
            await UploadProgressAsync(local, purchases, status, token);
            return SyncOutcome.Synced;
        }
        var remote = InLevelsOfThisGame(meta.Progress);
        if (remote.ApproxEquals(local) && !HasBought)
        {
            Remember(local, purchases);   // the answer to an upload may have been lost
            return SyncOutcome.NothingToDo;
        }
        var isRemoteWanted = remote.ApproxGreater(local);
        // A save that was refused, or just taken over with less play time than the server said, would be fetched again and again.
        if (isRemoteWanted && (_refused == (Account, remote) || _lastSynced == (Account, remote)))
            return SyncOutcome.NothingToDo;
        if (await MustPlayerDecideAsync(meta, local, remote, token) is not { } mustDecide || (mustDecide && !allowDialogs))
            return SyncOutcome.LeftToMenu;
        if (mustDecide)
        {
            var (here, there) = (LinearProgressToLevelId(local.Progress), LinearProgressToLevelId(remote.Progress));
            string[] answers =
                [LocKeys.UI.WindowSyncProgressThisOne.Localize(here), LocKeys.UI.WindowSyncProgressOtherOne.Localize(there)];
            var answer = await Dialogs.AskAsync(LocKeys.UI.WindowSyncProgressWhichStays.Localize(), answers, pauseGame: true, token: token);
            if (answer < 0)
                return SyncOutcome.NothingToDo;
            isRemoteWanted = answer == 1;
        }
        if (!isRemoteWanted)
        {
            await UploadProgressAsync(local, purchases, status, token);
            return SyncOutcome.Synced;
        }
        // A player who has decided needs no further message, unless his choice comes to nothing.
        if (await RestoreProgressAsync(meta, remote, allowDialogs && !mustDecide, status, token))
            return SyncOutcome.Synced;
        if (mustDecide)
            await Dialogs.TellAsync(LocKeys.UI.WindowSyncProgressUnknownError, pauseGame: true, token: token);
        return SyncOutcome.LeftToMenu;
    }

    /// <summary>
    /// How far a save of the server is, in levels that this version of the game has. A level that only another version has would
    /// stay ahead of this one for ever.
    /// </summary>
    static ProgressData InLevelsOfThisGame(ProgressData progress)
    {
        var levels = GetContext<JSONDatabasesContext>().LevelsJDB;
        var level = levels.ValidateLevelExistence(LinearProgressToLevelId(progress.Progress), LevelSearchDirection.Both);
        return new(LevelIdToLinearProgress(level), progress.ProgressStep);
    }

    static string Describe(ProgressData sent) => $"{Account} {sent}";

    /// <summary>
    /// True when something that the player has done or bought would be lost with the save that is behind. Null when nobody knows, because
    /// the save of the server does not come.
    /// </summary>
    async Task<bool?> MustPlayerDecideAsync(SaveGameMeta meta, ProgressData local, ProgressData remote, CancellationToken token)
    {
        if (remote.ApproxGreater(local))
            // A player who has just signed in to an account wants the better save that it has, and is not asked.
            return (HasBought || HaveBothGoneOn(local, remote)) && !IsOfAnotherAccount;
        if (HaveBothGoneOn(local, remote))
            return true;
        if (IsFromHere(remote))
            return false;
        // Another computer has sent a save that is behind, but it may hold purchases that this one lacks.
        return await FetchPurchaseCountAsync(meta, remote, token) is { } bought ? bought != CommonPurchases : null;
    }

    /// <summary>True when both saves have gone on since they were last the same, so that one of them would be lost.</summary>
    static bool HaveBothGoneOn(ProgressData local, ProgressData remote)
    {
        if (local.Progress == remote.Progress || Preferences.GetText(SentKey) == Describe(remote))
            return false;
        var commonLevel = HasCommonSave ? Preferences.GetInt(CommonLevelKey) : LevelIdToLinearProgress(LevelId.First);
        var commonTime = HasCommonSave ? Preferences.GetInt(CommonTimeKey) : 0;
        // If the server has less than it had, the player has chosen that at another computer.
        return HasGoneOn(remote) && (HasGoneOn(local) || remote.ApproxLess(local));

        bool HasGoneOn(ProgressData save) => save.Progress != commonLevel || save.ProgressStep > commonTime + WorthAsking;
    }

    /// <summary>True when the server has a save that this computer had, too: it has sent it, or fetched it.</summary>
    static bool IsFromHere(ProgressData remote)
    {
        var common = (Preferences.GetInt(CommonLevelKey), Preferences.GetInt(CommonTimeKey));
        return (HasCommonSave && (remote.Progress, remote.ProgressStep) == common) || Preferences.GetText(SentKey) == Describe(remote);
    }

    /// <summary>
    /// Downloads the save of the server, because only the save itself tells how many purchases it holds. A damaged one counts as if it held
    /// no new ones, for it must not stop uploads for ever. Null when none comes.
    /// </summary>
    async Task<int?> FetchPurchaseCountAsync(SaveGameMeta meta, ProgressData remote, CancellationToken token)
    {
        if (!meta.HasNoCooldown)
            return null;
        var download = await Network.SendAsync(new CommandSaveGameGet(meta), token: token);
        if (download.IsUnannounced)
        {
            // Another computer may just have sent a newer one. If the server announces the same once more, it has a damaged save.
            var isDamaged = _refused == (Account, remote);
            _refused = (Account, remote);
            return isDamaged ? CommonPurchases : null;
        }
        if (download.IsFailed || !await IsWrittenAsync(download, token))
            return null;
        var record = await Storage.ReadFromAsync<ShopData>(download.Path!);
        DiskWriter.Delete(download.Path!).Forget();
        return record?.PurchaseCount.Value ?? CommonPurchases;
    }

    /// <param name="purchases">How many of them the save holds for certain.</param>
    async Task UploadProgressAsync(ProgressData local, int purchases, StatusCallback? status, CancellationToken token)
    {
        if (_lastSynced == (Account, local))
            return;
        CommandSaveGameSet upload;
        try
        {
            upload = await Task.Run(() => new CommandSaveGameSet(local, Storage.CatalogPath), token).WaitAsync(token);   // copies the file
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Prod.LogError($"[Storage] The save does not get to the server: {error.Message}", this);
            return;
        }
        Preferences.Set(SentKey, Describe(local));
        Preferences.Save();
        await SendAsync(upload, local, purchases, status).WaitAsync(token);
    }

    /// <summary>Sends a save, and goes on even when nobody waits for it any more: a later save must not arrive before this one.</summary>
    async Task SendAsync(CommandSaveGameSet upload, ProgressData local, int purchases, StatusCallback? status)
    {
        if ((await Network.SendAsync(upload, status)).IsSuccess && Preferences.GetText(SentKey) == Describe(local))
            Remember(local, purchases);
    }

    /// <summary>Goes on with the save of the server. False when it is of no use now, and the one on this computer stays.</summary>
    async Task<bool> RestoreProgressAsync(
        SaveGameMeta meta, ProgressData progress, bool allowDialogs, StatusCallback? status, CancellationToken token)
    {
        if (!meta.HasNoCooldown)
            return false;
        var purchases = Purchases;
        var download = await Network.SendAsync(new CommandSaveGameGet(meta), status, token);
        if (download.IsFailed || !await IsWrittenAsync(download, token))
            return false;
        await CoreHub.States.WaitWhileState<CustomDialogState>(token);   // a purchase may be waiting for the player's yes
        if (Purchases != purchases)
        {
            DiskWriter.Delete(download.Path!).Forget();
            await SyncProgressAsync(token);   // asks the player, because the other save lacks what he has just bought
            return true;
        }
        StorageReplacement result;
        using (CoreHub.Input.Disable(this))   // whatever the player bought now would be lost
        {
            result = await HoldsLessThanAsync(progress, download.Path!)
                ? StorageReplacement.Damaged
                : await Storage.ReplaceAsync(download.Path!);
        }
        DiskWriter.Delete(download.Path!).Forget();
        if (result == StorageReplacement.Done)
        {
            await GoOnWithNewSaveAsync(progress, allowDialogs);
            return true;
        }
        if (result is StorageReplacement.Damaged or StorageReplacement.FromNewerVersion)
            _refused = (Account, progress);
        Prod.LogError($"[Storage] The save of the server is refused, and the one on this computer stays: {result}", this);
        return false;
    }

    /// <summary>False when the disk refuses the downloaded save, or takes too long for it.</summary>
    static async Task<bool> IsWrittenAsync(SaveFileResult download, CancellationToken token)
    {
        await Wait.Work(Task.WhenAny(download.Writing, Task.Delay(PersistentEncryptedObjectStorage.LongestWrite, token)));
        return download.Writing is { IsCompletedSuccessfully: true, Result: true };
    }

    /// <summary>The level of a downloaded save is lower than the server has announced, because it was mixed up with another one.</summary>
    static async Task<bool> HoldsLessThanAsync(ProgressData announced, string file)
    {
        if (await SaveSummary.ReadAsync(file) is not { } sent)
            return false;   // what is wrong turns out when it shall replace the present save
        if (LevelIdToLinearProgress(sent.Level) >= announced.Progress)
            return false;
        Prod.LogError($"[Storage] The server has announced level {LinearProgressToLevelId(announced.Progress)}, but sent {sent.Level}");
        return true;
    }

    async Task GoOnWithNewSaveAsync(ProgressData progress, bool tellsPlayer)
    {
        if (tellsPlayer)
            await Dialogs.TellAsync(LocKeys.Common.SaveSyncComplete, pauseGame: true);
        await AppServicesHost.LoadOtherSaveAsync();
        Remember(progress, Purchases);
        CoreHub.States.RestartGame();
    }

    /// <summary>
    /// Notes that the present save has nothing in common with the server's, because the player has just put it here. So neither takes the
    /// other's place without a question.
    /// </summary>
    public void ForgetCommonSave()
    {
        _lastSynced = null;
        Preferences.Set(CommonLevelKey, 0);
        Preferences.Set(CommonTimeKey, 0);
        Preferences.Set(SentKey, "");
        Preferences.Save();
    }

    /// <summary>Notes what both saves have in common.</summary>
    void Remember(ProgressData progress, int purchases)
    {
        _lastSynced = (Account, progress);
        Preferences.Set(CommonAccountKey, Account);
        Preferences.Set(CommonLevelKey, (int)progress.Progress);
        Preferences.Set(CommonTimeKey, (int)progress.ProgressStep);
        Preferences.Set(CommonPurchasesKey, purchases);
        Preferences.Save();
    }
}
