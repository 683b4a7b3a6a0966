using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.World;

namespace Game.Equipment;

/// <summary>
/// The desk at which every visit begins and ends. Guests who come get a table there, guests who go pay. The player sends the
/// administrator to the one who stands in front; his friends are served with him.
/// </summary>
public sealed partial class ReceptionStation : StationBase
{
    /// <summary>The first wish of each kind that a group had here. The same wishes of the others end as this one does.</summary>
    readonly Dictionary<(string Group, Type Wish), WishStep> _groupMasters = [];

    readonly List<(ReceptionStand Stand, QueuedClient Client, WishStep Master)> _followers = [];

    ReceptionConfig? _config;
    TableConfig? _tableConfig;
    ReceptionStand? _checkIn, _checkOut;
    GameEvents.TableSelectedArgs? _selection;
    double _candySeconds;

    protected override bool IsActive => _config != null && _tableConfig != null && _checkIn != null && _checkOut != null;

    /// <summary>How many guests will be asked next which table they get, because the desk was tapped. 0 while nobody will.</summary>
    public int GuestsToAsk => _checkIn is { Next: { } client } stand
        && (stand.KeepsTap || Session.AgentManager.GoesTo(AgentType.Admin, stand.Placement)) ? client.Group?.Count ?? 1 : 0;

    protected override void OnInit()
    {
        _candySeconds = Session.Formulas.EvaluateOrDefault(FormulaId.CandyPatienceBonusTime, 0);
        _config = Session.Restaurant.EquipmentDB.Get<ReceptionConfig>();
        _tableConfig = Session.Restaurant.EquipmentDB.Get<TableConfig>();
        foreach (var placement in Session.RestaurantView.Placements.OfType<ReceptionViewPlacement>())
        {
            var stand = Open(placement);
            if (placement.IsCheckIn)
                _checkIn ??= stand;
            if (placement.IsCheckOut)
                _checkOut ??= stand;
        }
        Disposables.Add(Session.Events.OnTableSelected.AddListener(selection => { _selection = selection; }));
        Disposables.Add(Session.Events.OnNoFreeTables.AddListener(RefuseTable));
    }

    ReceptionStand Open(ReceptionViewPlacement placement)
    {
        var stand = new ReceptionStand(placement);
        stand.Line.WithScheduler(Scheduler)
            .WithPositions(placement.GetLineCoordinates)
            .OnArrived(Welcome)
            .OnHeadArrived(client => Announce(stand, client))
            .OnClientTapped(client => TapGuest(stand, client))
            .Start();
        Disposables.Add(stand.Line);
        Disposables.Add(stand.Line.Current.Subscribe(client => placement.Guest = client?.ViewToken));
        Disposables.Add(placement.OnClick.DeliverOn(Scheduler).Subscribe(_ => TapDesk(stand)));
        Disposables.Add(Session.Events.OnPreLevelCompleted.AddListener(end =>
        {
            if (end.IsSuccess)
                placement.PlayVictoryAnimation();
            else
                placement.PlayFailureAnimation();
        }));
        return stand;
    }

    protected override bool TryAcceptWish(WishRequest request)
    {
        switch (request.CurrentWish)
        {
            case EnterReceptionWishStep:
                Join(_checkIn!, request);
                return true;
            case ReceptionWishStep:
                Join(_checkOut!, request);
                return true;
            case TableRequestWishStep or ReceptionPayWish:
                Serve(request);
                return true;
            case ReceptionLeaveWishStep:
                Leave(request);
                return true;
            case AutoSnackWish:
                HandOutSnack(request);
                return true;
            default:
                return false;
        }
    }

    void Join(ReceptionStand stand, in WishRequest request) =>
        stand.Line.Enqueue(new(request.ClientId, request.Group, request.ViewTokenFactory(this), request.WishTokenFactory(this)));

    /// <summary>Receives a guest who stands in line now. With that he wants to be served.</summary>
    static void Welcome(QueuedClient client)
    {
        client.ViewToken.SetInteraction(null);
        client.WishToken!.CompleteAndRelease(new(WishStep.Outcome.Success));
        client.WishToken = null;
    }

    void Announce(ReceptionStand stand, QueuedClient client)
    {
        if (client == stand.LastAnnounced)
            return;
        stand.LastAnnounced = client;
        Session.RestaurantSounds?.Play(RestaurantSoundCue.ReceptionTableSelectRequest);
        Session.Events.OnClientAtReception.Invoke(new(client.ClientId));
    }

    (ReceptionStand Stand, QueuedClient Client)? Find(string clientId)
    {
        if (_checkIn!.Line.Find(clientId) is { } coming)
            return (_checkIn, coming);
        if (_checkOut!.Line.Find(clientId) is { } going)
            return (_checkOut, going);
        return null;
    }

    /// <summary>Lets a guest wait for the administrator, with patience.</summary>
    void Serve(in WishRequest request)
    {
        var wish = request.CurrentWish;
        if (Find(request.ClientId) is not var (stand, client))
        {
            throw new InvalidOperationException(
                $"Unable to process wish {wish.GetType().Name}!Client {request.ClientId} is not in the queue!");
        }
        if (wish is TableRequestWishStep)
            GiveCandy(client);
        if (client.Group is { Id: not "" } group)
        {
            if (_groupMasters.TryGetValue((group.Id, wish.GetType()), out var master))
            {
                Follow(stand, client, master, request);
                return;
            }
            _groupMasters.Add((group.Id, wish.GetType()), wish);
        }
        client.WishToken = request.WishTokenFactory(this);
        var patience = GetPatience(wish, client.ViewToken, _config!.BonusPatience);
        client.WishToken.StartPatience(patience, () => Fail(stand, client), autoDispose: false);
        stand.Line.RefreshCurrent();
    }

    void Follow(ReceptionStand stand, QueuedClient client, WishStep master, in WishRequest request)
    {
        client.WishToken = request.WishTokenFactory(this);
        if (master.PatienceTimer is { IsDisposed: false } timer)
            client.WishToken.StartPatience(timer, () => Fail(stand, client), autoDispose: false);
        _followers.Add((stand, client, master));
    }

    /// <summary>Serves the friends of guests who have been served, or sends them away as well.</summary>
    void FinishFollowers()
    {
        for (var i = 0; i < _followers.Count; i++)
        {
            var (stand, client, master) = _followers[i];
            if (client.WishToken is { IsDisposed: false, Wish.Result: null } wish)
            {
                if (master.Result is not { } result)
                    continue;
                Finish(stand, client, wish, result);
            }
            _followers.RemoveAt(i--);
        }
    }

    void Finish(ReceptionStand stand, QueuedClient client, WishServiceSession wish, WishStep.WishResult result)
    {
        if (result.Outcome == WishStep.Outcome.Failed)
        {
            Fail(stand, client);
            wish.Timeout(autoDispose: false);
            return;
        }
        wish.Complete(result.Clone());
        stand.Line.RefreshCurrent();
        TakeMoney(client);
    }

    /// <summary>Gives a group one of the player's sweets. All of its guests wait longer for it.</summary>
    void GiveCandy(QueuedClient client)
    {
        if (Session.Wallet is not { } wallet || wallet.GetBalance(CurrencyTypeEnum.Candies) < 1)
            return;
        if (client.Group is { Count: > 0 } group && group.FirstMemberId != client.ClientId)
            return;
        wallet.Add(CurrencyTypeEnum.Candies, -1, GenericOperationSource.Unknown);
        foreach (var id in client.Group?.MemberIds ?? [client.ClientId])
            if (Find(id) is var (_, member))
                member.ViewToken.GiveCandy(() => RefreshPatience(client), instant: member != client);
    }

    void RefreshPatience(QueuedClient client)
    {
        if (client.WishToken is not { IsDisposed: false, Wish.PatienceTimer: { IsDisposed: false } timer })
            return;
        timer.Profile.WithPinkPhase(_candySeconds);
        timer.Refill(PatienceTimer.RefillMode.Full);
    }

    /// <summary>
    /// Finds the half of a desk at which the administrator can help somebody now, or where at least somebody waits or comes. So no player
    /// in a hurry has to aim at one of them.
    /// </summary>
    ReceptionStand FindHalfToServe(ReceptionStand stand)
    {
        var other = stand == _checkIn ? _checkOut! : _checkIn!;
        var isSameDesk = other.Placement == stand.Placement.SharedDesk || other.Placement.SharedDesk == stand.Placement;
        if (!isSameDesk || CanHelp(stand))
            return stand;
        return CanHelp(other) || (other.Next != null && stand.Next == null) ? other : stand;
    }

    /// <summary>True while somebody stands there who can pay, or for whom there is a table that he has not been asked about yet.</summary>
    bool CanHelp(ReceptionStand stand) => stand.Line.Current.Value is { } client
        && (client.WishToken!.Wish is not TableRequestWishStep
            || (client.RequestCancellation == null && Session.Tables.HasTableFor(client.Group?.Count ?? 1)));

    void TapDesk(ReceptionStand stand)
    {
        stand = FindHalfToServe(stand);
        Session.UserActions.Enqueue(UserAction.Create(stand.Placement.Id));
        if (stand.Line.Current.Value is { ViewToken.IsDisposed: false } client)
            client.ViewToken.AnimateClick();
    }

    /// <summary>
    /// True when a tap on the guest is one on the desk. Everybody who pays can be tapped, but only who is next gets a table, and his
    /// friends with him.
    /// </summary>
    static bool CanBeTapped(ReceptionStand stand, QueuedClient client) => !client.IsDone
        && (!stand.Placement.IsCheckIn || client == stand.Next || (stand.Next is { } next && client.IsInGroupOf(next)));

    public override bool CanBeTapped(string clientId) => Find(clientId) is var (stand, client) && CanBeTapped(stand, client);

    public override void HearTap(string clientId)
    {
        if (Find(clientId) is var (stand, client))
            TapGuest(stand, client);
    }

    void TapGuest(ReceptionStand stand, QueuedClient client)
    {
        if (!CanBeTapped(stand, client))
            return;
        client.IsTapped = true;
        Session.UserActions.Enqueue(UserAction.Create(stand.Placement.Id));
        stand.Placement.PlayClickAnimation();
    }

    protected override bool TryHandleUserAction(UserAction action)
    {
        if (action.Type != UserAction.Tap || StandOf(action.TargetId) is not { } stand)
            return false;
        stand.LastTap = Session.Clients.GuestTime;
        stand.KeepsTap = false;
        stand.HasRefused = false;
        CallAdministrator(stand);
        return true;
    }

    void CallAdministrator(ReceptionStand stand)
    {
        ReleaseAdministrator();
        Send(new(AgentType.Admin, this, stand.Placement, AgentTaskFlags.IgnoreSequentialRequests, Attend));
    }

    ReceptionStand? StandOf(string? placementId) =>
        placementId == _checkIn!.Placement.Id ? _checkIn : placementId == _checkOut!.Placement.Id ? _checkOut : null;

    protected override void OnModelStep(double seconds)
    {
        if (_selection is { } selection)
        {
            _selection = null;
            if (!TryGiveTable(selection))
                Session.Tables.CancelAssignment(selection.ClientId, selection.GroupIds);
        }
        FinishFollowers();
        AnswerKeptTap(_checkIn!);
        AnswerKeptTap(_checkOut!);
    }

    void Leave(in WishRequest request)
    {
        request.WishTokenFactory(this).CompleteAndRelease(new(WishStep.Outcome.Success));
        if (Find(request.ClientId) is not var (stand, client))
            return;
        stand.Line.Remove(client);
        client.ViewToken.Dispose();
        if (stand.LastAnnounced == client)
            stand.LastAnnounced = null;
    }

    public override void Stop()
    {
        if (_checkIn != null)
            Clear(_checkIn);
        if (_checkOut != null)
            Clear(_checkOut);
        _groupMasters.Clear();
        _followers.Clear();
        _selection = null;
        ReleaseAdministrator();
    }

    static void Clear(ReceptionStand stand)
    {
        while (stand.Line.Approaching is [.., var client])
        {
            stand.Line.Remove(client);
            Release(client);
        }
        while (stand.Line.Queue is [.., var client])
        {
            stand.Line.Remove(client);
            Release(client);
        }
        stand.LastAnnounced = null;
        stand.KeepsTap = false;
    }

    static void Release(QueuedClient client)
    {
        ReleaseWish(client);
        client.ViewToken.Dispose();
        CancelRequest(client);
    }
}
