using System.Threading;
using Game.Clients;
using Game.Equipment;
using Game.Models;

namespace Game.Tutorial;

/// <summary>Shows the boost that gives all guests their patience back, when somebody has nearly lost it.</summary>
[LevelTutorial("refill-patience-boost", "1-13", LevelTutorialTrigger.Level)]
public sealed class RefillPatienceBoostTutorial() : InLevelBoostTutorial(BoostTypeEnum.RefillPatience)
{
    const int SmallTalkInputBlock = 10;   // milliseconds: the player can skip lines that only pass the time

    protected override async Task TeachAsync(CancellationToken token)
    {
        var finding = FindButtonAsync(token);
        Grant();
        await Actions.ShowPhraseAsync(Phrase(1), PhraseOptions.PauseGame | PhraseOptions.NoHighlight, token: token);
        await Actions.ShowPhraseAsync(Phrase(2), PhraseOptions.PauseGame | PhraseOptions.NoHighlight, token: token);

        var ordering = Actions.WaitForWishBoundAsync<OrderWishStep>(token);
        await ChatUntilAsync(ordering, token);
        (await ordering).Wish.PatienceTimer?.JumpToRed();
        if (await finding is not { } button)
            return;
        await Actions.AskForTapAsync(Phrase(5), button, token, pauseModelTime: true);
        Actions.FindMachinePlacement(EquipmentType.Food1Machine)?.OnClick.Invoke();

        var (_, order) = await Actions.WaitForWishCompletedAsync<OrderWishStep>(token);
        if (order.Result is { Outcome: WishStep.Outcome.Success })
            await Actions.ShowPhraseAsync(Phrase(6), PhraseOptions.PauseGame | PhraseOptions.NoHighlight, token: token);
    }

    /// <summary>Says two lines in turn until the first order, which ends them in the middle of a sentence if need be.</summary>
    async Task ChatUntilAsync(Task ordering, CancellationToken token)
    {
        using var chat = CancellationTokenSource.CreateLinkedTokenSource(token);
        var chatting = ChatAsync(chat.Token);
        await Task.WhenAny(ordering, chatting);
        chat.Cancel();
        try
        {
            await chatting;
        }
        catch (OperationCanceledException) when (!token.IsCancellationRequested)
        {
        }
    }

    async Task ChatAsync(CancellationToken token)
    {
        for (var isFirst = true; ; isFirst = !isFirst)
            await Actions.ShowPhraseAsync(Phrase(isFirst ? 3 : 4), PhraseOptions.NoHighlight, SmallTalkInputBlock, token);
    }
}
