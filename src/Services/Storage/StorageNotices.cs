using Engine;
using SVCore;

namespace Services.Storage;

/// <summary>Tells the player in a window what happened to the saves, as soon as there can be one.</summary>
static class StorageNotices
{
    public static void Show(StorageNotice notice)
    {
        Log.Warning($"[Storage] {notice} in {DataFolders.Player}");
        ShowAsync(notice).Forget();
    }

    static async Task ShowAsync(StorageNotice notice)
    {
        await Wait.Until(static () => CoreHub.Core.IsAlive() && CoreHub.States is { IsBusy: false, Current: not (null or IStartState) }
            && !CoreHub.LoadingScreen.SceneObject.IsActive);
        UIMessageBoxContext.ShowInfo(Text(notice, "title"), Text(notice, "text"));
    }

    static string Text(StorageNotice notice, string part) => LocalizationKeys.Localize($"UI//Saves/{notice}/{part}", DataFolders.Player);
}
