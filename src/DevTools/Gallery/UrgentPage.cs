using Engine;
using SVCore;

namespace DevTools.Gallery;

/// <summary>
/// Urgent messages over a full menu, with the sign that nothing is being saved. "urgent#Saves/CannotWrite,Files/Missing" shows these two,
/// one after the other, as the table of texts calls them.
/// </summary>
static class UrgentPage
{
    [DrawnAs("urgent")]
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
        Texts.Find("UI", key) is { } text ? string.Format(text, DataFolders.Player, "18:05") : null;
}
