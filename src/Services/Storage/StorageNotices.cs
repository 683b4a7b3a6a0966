using System.Globalization;
using Engine;
using SVCore;

namespace Services.Storage;

/// <summary>Tells the player in a window what happened to the saves, as soon as there can be one, and asks him what to do about it.</summary>
static class StorageNotices
{
    /// <summary>Seconds after which a disk that refuses is worth a message. Virus scanners let it refuse for a moment.</summary>
    const double ShortRefusal = 2;

    /// <summary>Seconds between two messages about a disk that refuses again and again; there is still the sign.</summary>
    const double QuietAfterRefusal = 600;

    static bool _isFailing;
    static double _quietUntil;

    static StorageNotices() => GameLoop.OnReset(static () => _quietUntil = 0);

    public static void Show(StorageNotice notice)
    {
        Log.Warning($"[Storage] {notice} in {DataFolders.Player}");
        ShowAsync(notice).Forget();
    }

    /// <summary>As long as nothing reaches the disk. The sign waits for its place in the menu.</summary>
    public static void ShowSign(bool isFailing)
    {
        _isFailing = isFailing;
        ShowSignAsync(isFailing || DataFolders.MissingPlayer != null).Forget();
    }

    /// <summary>The save is there, but cannot be read. True when the player wants to go on without it, false when the game shall try again.</summary>
    public static async Task<bool> AskToDoWithoutAsync()
    {
        Log.Warning($"[Storage] {StorageNotice.CannotRead} in {DataFolders.Player}");
        return !await AskAsync(nameof(StorageNotice.CannotRead));
    }

    /// <summary>The game is to end, and the disk refuses the last changes. True when the player wants to try again, false when they may be lost.</summary>
    public static Task<bool> AskToSaveAgainAsync(DateTime savedUntil)
    {
        App.ComeForward();   // the window may be closed while it is minimised
        return AskAsync("Unsaved", savedUntil.ToString("HH:mm", CultureInfo.InvariantCulture));
    }

    /// <summary>Without its folder the game forgets what is played now.</summary>
    public static void TellOfMissingFolder()
    {
        if (DataFolders.MissingPlayer == null)
            return;
        Show(StorageNotice.NoFolder);
        ShowSign(true);
    }

    static async Task ShowAsync(StorageNotice notice)
    {
        await Wait.Until(static () => UrgentMessages.Instance.IsAlive() && CoreHub.States is { IsBusy: false, Current: not (null or IStartState) }
            && !CoreHub.LoadingScreen.SceneObject.IsActive);
        if (notice == StorageNotice.CannotWrite && !await IsRefusalWorthTellingAsync())
            return;
        await UrgentMessages.Instance!.AskAsync(Text($"{notice}/title"), Text($"{notice}/text"), LocalizationKeys.Localize(CoreLocalizationKeys.GenericOk));
    }

    static async Task<bool> IsRefusalWorthTellingAsync()
    {
        await Wait.RealSeconds(ShortRefusal);
        if (!_isFailing || Time.BootSeconds < _quietUntil)
            return false;
        _quietUntil = Time.BootSeconds + QuietAfterRefusal;
        return true;
    }

    static async Task ShowSignAsync(bool isFailing)
    {
        await Wait.Until(static () => UrgentMessages.Instance.IsAlive());
        UrgentMessages.Instance!.ShowSign(isFailing);
    }

    static async Task<bool> AskAsync(string question, string time = "")
    {
        await Wait.Until(static () => UrgentMessages.Instance.IsAlive() && LocalizationService.IsInitialized);
        return await UrgentMessages.Instance!.AskAsync(Text($"{question}/title"), Text($"{question}/text", time), Text($"{question}/again"), Text($"{question}/other"));
    }

    static string Text(string key, string time = "") => LocalizationKeys.Localize($"UI//Saves/{key}", DataFolders.MissingPlayer ?? DataFolders.Player, time);
}
