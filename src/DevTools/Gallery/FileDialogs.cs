using Engine;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>Gallery: the file dialogs over the café, in the folder of the game's content.</summary>
static class FileDialogs
{
    [DrawnAs("gallery/file-save")]
    static void ShowSave() => Show(() => UIFileSaveContext.Open(DataFolders.Content, "*", ".xml", null)).Forget();

    [DrawnAs("gallery/file-load")]
    static void ShowLoad() => Show(() => UIFileLoadContext.Open(DataFolders.Content, "*", null)).Forget();

    static async Task Show(Action open)
    {
        GameProgram.StartWithoutLessons();
        await Wait.Until(static () => CoreHub.Core?.States?.Current is MainMenuState);
        open();
    }
}
