using System.Linq;
using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Models;
using Game.World;
using SVCore;

namespace Game.Tutorial;

// What lessons ask the player for again and again.
public sealed partial class TutorialActions
{
    /// <summary>Seconds after which an idle waiter is not going to do any more what the player was asked for.</summary>
    const float SecondsUntilIdle = 0.5f;

    /// <summary>How often the player is asked for the same thing. When it has not come by then, he plays on without the lesson.</summary>
    const int MostAsks = 3;

    /// <summary>
    /// Asks for taps on a machine until the waiter has what it gives. One tap may not do: nothing is ready yet, or his hands are full.
    /// </summary>
    /// <param name="count">2 when the waiter is to have the item in both hands.</param>
    /// <param name="lit"><inheritdoc cref="AskUntilAsync" path="/param[@name='lit']"/></param>
    /// <param name="keepsItems">A waiter with both hands full keeps what he has until the player has tapped.</param>
    public async Task AskToFetchAsync(DialogPhraseKey key, ProductionMachineViewPlacement? machine, ItemCode item, CancellationToken token,
        int count = 1, object? lit = null, bool keepsItems = false)
    {
        if (machine == null)
            throw new LessonLostException($"a machine for {item}");
        var hands = await NeedWaiterHandsAsync(token);
        if (machine.ProductCode == item)
            await FillAsync(machine, token);
        if (keepsItems)
            await AskUntilAsync(key, machine, HasItem, token, lit, onTap: MakeRoom);
        else
            await AskUntilAsync(key, machine, HasItem, token, lit, prepare: MakeRoom);

        bool HasItem() => Count(hands, item) >= count;

        // The player may tap nothing else, so he could not make room himself.
        void MakeRoom()
        {
            PutUniversalDishesBack(hands);
            var takesHand = machine.ProductCode == item;   // what a machine only finishes is in a hand already
            if (takesHand && hands.IsFull && !HasItem())
            {
                var left = hands.Items[HandSlot.Left];
                hands.Remove(left.Code == item ? hands.Items[HandSlot.Right] : left);
            }
        }
    }

    /// <summary>Asks for taps on a place until the waiter has used something there that he has in his hands.</summary>
    /// <param name="lit"><inheritdoc cref="AskUntilAsync" path="/param[@name='lit']"/></param>
    public async Task AskToUseAsync(DialogPhraseKey key, object target, ItemCode item, CancellationToken token, object? lit = null)
    {
        var hands = await NeedWaiterHandsAsync(token);
        var carried = Count(hands, item);
        await AskUntilAsync(key, target, () => Count(hands, item) < carried, token, lit);
    }

    /// <summary>Takes universal dishes out of the waiter's hands, where they would be in the way. The player has them for later.</summary>
    static void PutUniversalDishesBack(IAgentHands hands)
    {
        while (hands.Items.Values.FirstOrDefault(static item => item.Code == ItemCode.Universal) is { } dish && hands.Remove(dish))
            CoreHub.Models.Get<BoostsModel>().AddCount(BoostTypeEnum.UniversalDish, 1, GenericOperationSource.Tutorial);
    }

    /// <summary>
    /// Asks for a tap, and again whenever the waiter has come back and the tap has not brought what was wanted. He forgets what else he was
    /// to do, so that nobody has to wait for that.
    /// </summary>
    /// <param name="isSo">What was wanted is there.</param>
    /// <param name="lit">What else stands in the light until the player has tapped.</param>
    /// <param name="prepare">Done each time before the player is asked.</param>
    /// <param name="onTap">Done each time when he has tapped.</param>
    public async Task AskUntilAsync(DialogPhraseKey key, object target, Func<bool> isSo, CancellationToken token, object? lit = null,
        Action? prepare = null, Action? onTap = null)
    {
        var staff = (await WaitForSessionAsync(token)).AgentManager;
        for (var asked = 0; asked < MostAsks; asked++)
        {
            await WaitForPlayerAsync(token);
            var isOnHisWay = target is IPlacement place && staff.IsWaiterCalledTo(place);   // the player was asked for two taps
            if (!isOnHisWay)
                staff.ClearQueue(AgentType.Waiter);
            prepare?.Invoke();
            using (Highlight(lit))
                await AskForTapAsync(key, target, token, PhraseOptions.PauseGame, pauseModelTime: true);
            onTap?.Invoke();
            if (await IsDoneAsync(isSo, token))
                return;
        }
        throw new LessonLostException($"what line {key.Number} of \"{key.DialogId}\" asks for");
    }

    /// <summary>Lets a machine that works by itself have something ready, so that nobody has to wait for it.</summary>
    async Task FillAsync(ProductionMachineViewPlacement machine, CancellationToken token)
    {
        var session = await WaitForSessionAsync(token);
        var restaurant = Restaurant.Config!;
        if (restaurant.EquipmentDB.Get<MachineConfig>(machine.Code) is not { ProductionMode: ProductionMode.Auto })
            return;
        if (session.TryGetMachine(machine.ProductCode, out var works))
            works.AddProduct(restaurant.ItemsDB.Get(machine.ProductCode)!);
    }

    /// <summary>Lets the player wait for the waiter.</summary>
    /// <returns>False when the waiter has come back, and what was wanted is not there.</returns>
    async Task<bool> IsDoneAsync(Func<bool> isSo, CancellationToken token)
    {
        var session = await WaitForSessionAsync(token);
        using var noInput = LockInput();
        for (var idle = 0f; idle < SecondsUntilIdle; await Wait.NextFrame(token))
        {
            if (isSo())
                return true;
            idle = session.AgentManager.HasWork(AgentType.Waiter) ? 0 : idle + Time.Delta;
        }
        return false;
    }

    /// <summary>
    /// Says a line until the player taps, or until that comes of which it speaks. A player who taps earlier has to wait for that.
    /// </summary>
    public async Task SayUntilAsync(DialogPhraseKey key, Task coming, CancellationToken token)
    {
        using var enough = CancellationTokenSource.CreateLinkedTokenSource(token);
        await Task.WhenAny(ShowPhraseAsync(key, token: enough.Token), coming);
        enough.Cancel();
        CloseSpeech();
        token.ThrowIfCancellationRequested();
        using (LockInput())
            await coming;
    }

    /// <summary>A guest and his table, to be lit together.</summary>
    public object[] AtTable(IClient client)
    {
        if (ClientTableId(client) is { Length: > 0 } id && GetPlacement<TableViewPlacement>(id) is { } table)
            return [table, client];
        return [client];
    }

    /// <summary>Shows who has ordered, and waits until the player has had everything brought to him.</summary>
    public async Task AskToServeAsync(DialogPhraseKey key, Client guest, CancellationToken token)
    {
        var order = guest.CurrentWish as OrderWishStep;
        await AskUntilAsync(key, guest, IsServed, token, AtTable(guest));

        bool IsServed() => order is null or { IsComplete: true } or { State: WishStep.WishState.Completed };
    }

    /// <summary>Lets the player look on for a moment of real time.</summary>
    public async Task PauseForLookingAsync(float seconds, CancellationToken token)
    {
        using var noInput = LockInput();
        await Wait.UnscaledSeconds(seconds, token);
    }

    /// <summary>Speaks about something that is lit, with an arrow over it, until the player taps.</summary>
    /// <param name="lit">What stands in the light. Without it, the target does.</param>
    public async Task PresentAsync(DialogPhraseKey key, object? target, CancellationToken token, object? lit = null)
    {
        await WaitForPlayerAsync(token);
        ShowHint(target);
        await SpeakOfAsync(key, lit ?? target, token);
    }

    /// <summary>Speaks about something that stands in the light, until the player taps. The line leaves free what it speaks of.</summary>
    /// <param name="lit"><inheritdoc cref="Highlight" path="/param[@name='target']"/></param>
    public async Task SpeakOfAsync(DialogPhraseKey key, object? lit, CancellationToken token)
    {
        await WaitForPlayerAsync(token);
        using (Highlight(lit))
            await ShowPhraseAsync(key, PhraseOptions.PauseGame, token: token);
    }

    /// <summary>
    /// Speaks about what the player can do with a guest, until he taps. When he taps that guest, the line goes at once, and the guest hears
    /// the tap.
    /// </summary>
    /// <param name="lit">What stands in the light beside the guest.</param>
    public async Task SpeakOfGuestAsync(DialogPhraseKey key, Client guest, object? lit, CancellationToken token)
    {
        await WaitForPlayerAsync(token);
        if (!HasWords(key))
            return;
        using var light = Highlight(lit);
        using var guestLight = Highlight(guest);
        ShowPhrase(key, PhraseOptions.PauseGame | PhraseOptions.TapToContinueLabel, token);
        using (Context.Input.Disable(this))
            await Wait.UnscaledSeconds(UsualInputBlock / 1000f, token);
        await WaitForFirstAsync(over => [HighlightAndWaitClickAsync(guest, over, dark: true), ReadAsync(over)], token);
        CloseSpeech();

        async Task ReadAsync(CancellationToken over)
        {
            do
            {
                await Context.Input.WaitForClickAsync(over);
                await Wait.LastUpdate(over);
            }
            while (CoreHub.ContextManager.Get<UICharacterSpeechContext>().ShowRest());
        }
    }
}
