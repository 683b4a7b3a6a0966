using System.Globalization;
using Engine;
using SVCore;

namespace Services.Storage;

/// <summary>Tells the player in a window what has happened to the saves, and asks him what to do about it.</summary>
static class StorageNotices
{
    /// <summary>Seconds for which a disk may refuse without a message. Virus scanners let it refuse for a moment.</summary>
    const double ShortRefusal = 2;

    /// <summary>Seconds between two messages about a disk that refuses again and again. The sign is shown all the time.</summary>
    const double QuietAfterRefusal = 600;

    static bool _isFailing;
    static double _quietUntil;
    static StorageNotice? _reason;   // why nothing reaches the disk, or did not the last time
    static Task<bool> _refusal = Task.FromResult(true);   // the last message about it

    static StorageNotices() => GameLoop.OnReset(static () => (_isFailing, _quietUntil, _reason) = (false, 0, null));

    public static void Show(StorageNotice notice)
    {
        Log.Warning($"[Storage] {notice} in {DataFolders.Player}");
        if (notice is StorageNotice.CannotWrite or StorageNotice.FolderGone)
            ShowRefusalAsync(notice).Forget();
        else
            ShowAsync(notice).Forget();
    }

    /// <summary>
    /// Shows the small sign that nothing reaches the disk, or hides it and takes the message back, because the disk has everything.
    /// </summary>
    public static void ShowSign(bool isFailing)
    {
        _isFailing = isFailing;
        ShowSignAsync(isFailing || DataFolders.MissingPlayer != null).Forget();
    }

    /// <summary>Says on the loading screen that the start waits for the disk, as long as that does not give the saves away.</summary>
    public static async Task TellOfWaitAsync(Task reading)
    {
        await Task.WhenAny(reading, Wait.RealSeconds(SafeFile.LongestSilence));
        if (reading.IsCompleted || UrgentMessages.IsOpen || !LocalizationService.IsInitialized || CoreHub.LoadingScreen is not { } screen)
            return;
        Log.Warning($"[Storage] The disk does not answer for {DataFolders.Player}");
        screen.ShowNote(Text("Waiting"));
        await Task.WhenAny(reading);
        screen.ShowNote(null);
    }

    /// <summary>Asks about a save that is there, but cannot be read. True to begin without it, false to try again.</summary>
    public static async Task<bool> AskToDoWithoutAsync()
    {
        Log.Warning($"[Storage] {StorageNotice.CannotRead} in {DataFolders.Player}");
        CoreHub.LoadingScreen?.ShowNote(null);
        return !await AskAsync(nameof(StorageNotice.CannotRead));
    }

    /// <summary>
    /// Asks before the game ends without its last changes, which the disk refuses. True to try again, false to lose them.
    /// </summary>
    public static async Task<bool> AskToSaveAgainAsync(DateTime savedUntil)
    {
        await Wait.NextFrame();   // in which the reason comes, if nothing was refused before
        var text = _reason == StorageNotice.FolderGone ? "folder_gone" : "text";
        return await AskAsync("Unsaved", text, savedUntil.ToString("HH:mm", CultureInfo.InvariantCulture));
    }

    /// <summary>Tells the player that the game saves nothing when his folder could not be made.</summary>
    public static void TellOfMissingFolder()
    {
        if (DataFolders.MissingPlayer == null)
            return;
        Show(StorageNotice.NoFolder);
        ShowSign(true);
    }

    static async Task<Task<bool>> ShowAsync(StorageNotice notice)
    {
        await Wait.Until(CanShowWindow);
        var ok = LocalizationKeys.Localize(CoreLocalizationKeys.GenericOk);
        return UrgentMessages.Instance!.AskAsync(Text($"{notice}/title"), Text($"{notice}/text"), ok);
    }

    /// <summary>Says why nothing reaches the disk, unless that is over soon or was said a moment ago.</summary>
    static async Task ShowRefusalAsync(StorageNotice reason)
    {
        if (_reason != reason)
            _quietUntil = 0;
        _reason = reason;
        await Wait.Until(CanShowWindow);
        await Wait.RealSeconds(ShortRefusal);
        if (!_isFailing || _reason != reason || Time.BootSeconds < _quietUntil)
            return;
        _quietUntil = Time.BootSeconds + QuietAfterRefusal;
        UrgentMessages.Instance!.TakeBack(_refusal);   // gave another reason
        _refusal = await ShowAsync(reason);
    }

    /// <summary>True when the game has started, and shows a menu or a level.</summary>
    static bool CanShowWindow() =>
        UrgentMessages.Instance.IsAlive()
        && CoreHub.States is { IsBusy: false, Current: not (null or IStartState) }
        && !CoreHub.LoadingScreen.SceneObject.IsActive;

    static async Task ShowSignAsync(bool isFailing)
    {
        await Wait.Until(static () => UrgentMessages.Instance.IsAlive());
        UrgentMessages.Instance!.ShowSign(isFailing);
        if (!isFailing)
            UrgentMessages.Instance.TakeBack(_refusal);
    }

    static async Task<bool> AskAsync(string question, string text = "text", string time = "")
    {
        await Wait.Until(static () => UrgentMessages.Instance.IsAlive() && LocalizationService.IsInitialized);
        return await UrgentMessages.Instance!.AskAsync(
            Text($"{question}/title"), Text($"{question}/{text}", time), Text($"{question}/again"), Text($"{question}/other"));
    }

    static string Text(string key, string time = "") =>
        LocalizationKeys.Localize($"UI//Saves/{key}", DataFolders.MissingPlayer ?? DataFolders.Player, time);
}
