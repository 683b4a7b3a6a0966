using System.Linq;
using System.Reactive;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.World;

namespace Game.Equipment;

/// <summary>
/// Equipment before which guests stand in line. They join it, wait with patience for what they want, and leave; what happens
/// when the waiter comes is up to whoever derives from this.
/// </summary>
public abstract class LineStation<TPlacement> : StationBase where TPlacement : BaseViewPlacement, ILinePlacement
{
    const double SecondsToSayGoodbye = 0.7, SecondsToComplain = 2;

    /// <summary>The place of the equipment, the first of its kind in the room; none where there is none.</summary>
    protected TPlacement? Placement { get; private set; }

    protected StationClientQueue Line { get; } = new();

    /// <summary>Seconds that everybody waits longer here.</summary>
    protected abstract double BonusPatience { get; }

    /// <summary>Tells that the level was won.</summary>
    protected IObservable<Unit> Won => ObserveEnd(isSuccess: true);

    /// <summary>Tells that the level was lost.</summary>
    protected IObservable<Unit> Lost => ObserveEnd(isSuccess: false);

    protected override bool IsActive => Placement != null;

    IObservable<Unit> ObserveEnd(bool isSuccess) => Session.Events.OnPreLevelCompleted
        .Where(end => end.IsSuccess == isSuccess)
        .Select(static _ => Unit.Default);

    protected override void OnInit()
    {
        Placement = Session.RestaurantView.Placements.OfType<TPlacement>().FirstOrDefault();
        if (Placement == null)
            return;
        Line.WithScheduler(Scheduler)
            .WithPositions(Placement.GetLineCoordinates)
            .OnArrived(Welcome)
            .OnClientTapped(TapGuest)
            .Start();
        Disposables.Add(Line);
        Disposables.Add(Placement.OnClick.AddListener(TapEquipment));
    }

    protected void Join(in WishRequest request) =>
        Line.Enqueue(new(request.ClientId, request.Group, request.ViewTokenFactory(this), request.WishTokenFactory(this)));

    /// <summary>Receives a guest who stands in line now. With that he wants to be served.</summary>
    void Welcome(QueuedClient client)
    {
        client.ViewToken.SetInteraction(null);
        client.WishToken!.CompleteAndRelease(new(WishStep.Outcome.Success));
        client.WishToken = null;
    }

    /// <summary>Lets a guest wait for his order, with patience. False for somebody who stands elsewhere.</summary>
    protected bool TryTakeOrder(in WishRequest request)
    {
        if (Line.Find(request.ClientId) is not { } client)
            return false;
        client.WishToken = request.WishTokenFactory(this);
        var patience = GetPatience(request.CurrentWish, client.ViewToken, BonusPatience);
        client.WishToken.StartPatience(patience, () => Fail(client), autoDispose: false);
        client.ViewToken.SetStateFlag(ClientStateFlags.HasOrder, true);
        Line.RefreshCurrent();
        return true;
    }

    /// <summary>Sends a guest away whose patience is over. The wish itself is told so right after this.</summary>
    protected void Fail(QueuedClient client)
    {
        client.WishToken!.Wish.TimeOut();
        client.ViewToken.StopMotion(false);
        client.ViewToken.RaiseEvent(ClientEvent.ReceptionFail);
        client.ViewToken.Wait(SecondsToComplain).Subscribe(_ => ReleaseWish(client));
        Line.RefreshCurrent();
    }

    /// <summary>Ends the visit of a guest who has got all that he wanted here. He goes on a moment later.</summary>
    protected static void SayGoodbye(QueuedClient client, ClientEvent reason)
    {
        client.WishToken!.Complete(new(WishStep.Outcome.Success));
        client.ViewToken.StopMotion(false);
        client.ViewToken.RaiseEvent(reason);
        client.ViewToken.Wait(SecondsToSayGoodbye).Subscribe(_ => ReleaseWish(client));
    }

    protected static void ReleaseWish(QueuedClient client)
    {
        client.WishToken?.Dispose();
        client.WishToken = null;
    }

    protected void Leave(in WishRequest request)
    {
        request.WishTokenFactory(this).CompleteAndRelease(new(WishStep.Outcome.Success));
        if (Line.Find(request.ClientId) is not { } client)
            return;
        Line.Remove(client);
        client.ViewToken.Dispose();
    }

    void TapEquipment()
    {
        Session.UserActions.Enqueue(UserAction.Create(Placement!.Id));
        if (Line.Current.Value is { ViewToken.IsDisposed: false } client)
            client.ViewToken.AnimateClick();
    }

    /// <summary>Answers a tap on the wish of a guest in line, which means the equipment.</summary>
    protected virtual void TapGuest(QueuedClient client) => Tap();

    public override void HearTap(string clientId)
    {
        if (Line.Find(clientId) is { IsDone: false })
            Tap();
    }

    protected void Tap()
    {
        Session.UserActions.Enqueue(UserAction.Create(Placement!.Id));
        Placement.PlayClickAnimation();
    }

    protected override bool TryHandleUserAction(UserAction action)
    {
        if (action.Type != UserAction.Tap || action.TargetId != Placement!.Id)
            return false;
        Send(new(AgentType.Waiter, this, Placement, onArrived: Attend));
        return true;
    }

    /// <summary>Serves with the waiter, who has come, and lets him go by disposing him.</summary>
    protected abstract void Attend(AgentActionHandle waiter);

    /// <summary>The waiter shows what he should have brought, and goes on a moment later.</summary>
    protected void AskFor(IReadOnlyList<BaseItemConfig> missing, AgentActionHandle waiter)
    {
        Session.Events.OnItemsTaken.Invoke(new(missing, waiter.Hands, Placement!));
        waiter.SendSignal(new ItemMissingSignal(missing));
        waiter.WaitOneSecond().Subscribe(static done => done.Dispose());
    }

    public override void Stop()
    {
        SendAway(Line.Approaching);
        SendAway(Line.Queue);
    }

    void SendAway(IReadOnlyList<QueuedClient> clients)
    {
        while (clients is [.., var client])
            SendAway(client);
    }

    void SendAway(QueuedClient client)
    {
        Line.Remove(client);
        ReleaseWish(client);
        client.ViewToken.Dispose();
    }
}
