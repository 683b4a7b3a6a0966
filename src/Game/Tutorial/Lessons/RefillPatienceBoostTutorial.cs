using System.Threading;
using Game.Clients;
using Game.Equipment;
using Game.Models;

namespace Game.Tutorial;

/// <summary>Somebody loses his patience, and one tap gives it back to him.</summary>
[LevelTutorial("refill-patience-boost", "1-13", LevelTutorialTrigger.Level)]
public sealed class RefillPatienceBoostTutorial() : InLevelBoostTutorial(BoostTypeEnum.RefillPatience)
{
    /// <summary>Of milliseconds: these lines only pass the time.</summary>
    const int SmallTalkInputBlock = 10;

    protected override async Task TeachAsync(CancellationToken token)
    {
        var finding = FindButtonAsync(token);
        Grant();
        await Actions.ShowPhraseAsync(Phrase(1), PhraseOptions.PauseGame, token: token);
        await Actions.ShowPhraseAsync(Phrase(2), PhraseOptions.PauseGame, token: token);

        var ordering = Actions.WaitForWishBoundAsync<OrderWishStep>(token);
        await ChatUntilAsync(ordering, token);
        (await ordering).Wish.PatienceTimer?.JumpToRed();
        if (await finding is not { } button)
            return;
        await Actions.AskForTapAsync(Phrase(5), button, token, pauseModelTime: true);
        Actions.FindMachinePlacement(EquipmentType.Food1Machine)?.OnClick.Invoke();

        var (_, order) = await Actions.WaitForWishCompletedAsync<OrderWishStep>(token);
        if (order.Result is { Outcome: WishStep.Outcome.Success })
            await Actions.ShowPhraseAsync(Phrase(6), PhraseOptions.PauseGame, token: token);
    }

    /// <summary>Two lines in turn; the first order ends them, in the middle of a sentence if need be.</summary>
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
            await Actions.ShowPhraseAsync(Phrase(isFirst ? 3 : 4), inputBlockMs: SmallTalkInputBlock, token: token);
    }
}
