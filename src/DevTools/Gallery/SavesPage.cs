using Engine;
using SVCore;

namespace DevTools.Gallery;

/// <summary>
/// What the player is told about his saves, in a full menu with the sign that nothing is being saved. "saves#CannotWrite,Unsaved" shows
/// these two, one after the other; the table of texts has their names below "Saves".
/// </summary>
static class SavesPage
{
    [DrawnAs("saves")]
    static void Show(string messages) => ShowAsync(messages.Split(',')).Forget();

    static async Task ShowAsync(string[] messages)
    {
        await TreasurePage.ShowAllAsync(deliveries: 1);
        var urgent = UrgentMessages.Instance!;
        urgent.ShowSign(true);
        foreach (var message in messages)
        {
            if (Find($"{message}/title") is not { } title)
                continue;
            var answer = Find($"{message}/again") ?? LocalizationKeys.Localize(CoreLocalizationKeys.GenericOk);
            await urgent.AskAsync(title, Find($"{message}/text")!, answer, Find($"{message}/other"));
        }
    }

    static string? Find(string key) =>
        Texts.Find("UI", $"Saves/{key}") is { } text ? string.Format(text, DataFolders.Player, "18:05") : null;
}
