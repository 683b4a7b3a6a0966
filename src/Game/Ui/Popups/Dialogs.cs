using System.Linq;
using System.Threading;
using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>Asks the player something, and waits for the answer.</summary>
public static class Dialogs
{
    /// <param name="recommended">The number of the answer that stands out; without one all are alike.</param>
    /// <returns>The number of the answer; -1 when the question was closed without one.</returns>
    public static async Task<int> AskAsync(string question, IReadOnlyList<string> answers, bool pauseGame = false,
        bool showCloseButton = true, CustomDialogState.Place place = CustomDialogState.Place.Middle, int? recommended = null,
        CancellationToken token = default)
    {
        var given = -1;
        var options = answers.Select((text, number) =>
            new CustomDialogState.Option(number == (recommended ?? number), text, CloseOnClick: true, () => given = number));
        while (!CoreHub.States.IsNotCurrentAndIdle<CustomDialogState>())
            await CoreHub.States.WaitWhileState<CustomDialogState>(token);   // another question may have waited too
        var dialog = new CustomDialogState.DialogData(question, [.. options], pauseGame, showCloseButton, place: place);
        if (EventSystem.Answering != null)
            Open();
        else
            CoreHub.States.SwitchUnasked(Open);   // such as the question which save stays
        await CoreHub.States.WaitWhileState<CustomDialogState>(token);
        return given;

        void Open() => CoreHub.States.Open<CustomDialogState>(dialog);
    }

    /// <summary>Tells the player something, and ends when he has read it.</summary>
    public static Task TellAsync(LocKey message, bool pauseGame = false, bool showCloseButton = true, CancellationToken token = default) =>
        AskAsync(message.Localize(), [LocKeys.Common.CoreGenericOk.Localize()], pauseGame, showCloseButton, token: token);
}
