using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Game.Equipment;
using Game.Level;
using Game.Models;

namespace Game.Tutorial;

/// <summary>Shows the boost that cleans all tables with one tap, when they are dirty and nobody sits there.</summary>
[LevelTutorial("instant-cleanup-boost", "1-24", LevelTutorialTrigger.Level)]
public sealed class InstantCleanupBoostTutorial() : InLevelBoostTutorial(BoostTypeEnum.InstantCleanup)
{
    const double SecondsToSettle = 0.3, SecondsToRead = 16;

    readonly List<TableViewPlacement> _tables = [];

    protected override async Task TeachAsync(CancellationToken token)
    {
        var finding = FindButtonAsync(token);
        Actions.ShowPhrase(Phrase(1), PhraseOptions.TapToContinueLabel | PhraseOptions.NoHighlight, token);
        await WaitForDirtAndReaderAsync(token);
        if (await finding is not { } button)
            return;
        FindDirtyTables();
        using (Actions.Highlight(_tables))
        {
            Grant();
            await Actions.AskForTapAsync(Phrase(2), button, token, pauseModelTime: true);
        }
    }

    /// <summary>
    /// Waits until the tables are dirty and the player has read the line. He has to wait for the tables, and after a while the level waits
    /// for him.
    /// </summary>
    async Task WaitForDirtAndReaderAsync(CancellationToken token)
    {
        using var held = new CompositeDisposable();
        using var waiting = CancellationTokenSource.CreateLinkedTokenSource(token);
        try
        {
            await Task.WhenAll(ReadAsync(), WaitForDirtAsync());
        }
        finally
        {
            waiting.Cancel();
        }

        async Task ReadAsync()
        {
            await Actions.WaitForTapAsync(token, 0);
            Actions.CloseSpeech();
            held.Add(Actions.LockInput());
            held.Add(Actions.HurryGuests());
        }

        async Task WaitForDirtAsync()
        {
            await Wait.Until(IsDirtyAndEmpty, token);
            await Wait.UnscaledSeconds(SecondsToSettle, token);
            FreezeLaterAsync().Forget();
        }

        async Task FreezeLaterAsync()
        {
            await Wait.UnscaledSeconds(SecondsToRead, waiting.Token);
            held.Add(Actions.PauseModelTime());
        }
    }

    bool IsDirtyAndEmpty()
    {
        if (GameSessionContext.Running?.Tables is not { } tables)
            return false;
        tables.GetTablesByOccupancy(_tables, isOccupied: true);
        if (_tables.Count > 0)
            return false;
        FindDirtyTables();
        return _tables.Count > 0;
    }

    void FindDirtyTables() => GameSessionContext.Running?.Tables?.GetTablesByCleanState(_tables, CleanState.Dirty, CleanState.Stained);
}
