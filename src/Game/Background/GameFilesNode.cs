using System.IO;
using System.Threading;
using Engine;
using SVCore;

namespace Game.Background;

/// <summary>
/// Notices when the game's own files are gone, because their folder was moved or its disk unplugged: nothing that is not loaded yet can be
/// shown then. The game stands still with a message until they are back, or the player closes it.
/// </summary>
sealed class GameFilesNode : ServiceNode
{
    static readonly TimeSpan _beat = TimeSpan.FromSeconds(1);

    volatile bool _areMissing;

    protected override void OnConstruct()
    {
    }

    protected override Task OnActivate()
    {
        var token = ActiveToken;
        Task.Run(() => LookAsync(token), token).Forget();   // an unplugged disk may take long to answer
        TellAsync(token).Forget();
        return Task.CompletedTask;
    }

    async Task LookAsync(CancellationToken token)
    {
        using var timer = new PeriodicTimer(_beat);
        while (await timer.WaitForNextTickAsync(token))
            _areMissing = !Directory.Exists(DataFolders.Content);
    }

    async Task TellAsync(CancellationToken token)
    {
        while (true)
        {
            await Wait.Until(() => _areMissing && UrgentMessages.Instance.IsAlive(), token);
            var message = UrgentMessages.Instance!.AskAsync(
                LocKeys.UI.FilesMissingTitle.Localize(), LocKeys.UI.FilesMissingText.Localize(),
                LocKeys.UI.FilesMissingAgain.Localize(), LocKeys.UI.FilesMissingOther.Localize());
            await Wait.Until(() => message.IsCompleted || !_areMissing, token);
            if (!message.IsCompleted)
                UrgentMessages.Instance.TakeBack(message);
            else if (!message.Result)
            {
                App.Quit();
                return;
            }
        }
    }
}
