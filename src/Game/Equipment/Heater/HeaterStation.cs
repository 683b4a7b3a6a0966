using System.Linq;
using System.Reactive.Disposables;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.World;

namespace Game.Equipment;

/// <summary>
/// Warms guests who come in from the cold. They wait in line for a seat before the fire, which burns while the waiter brings fuel.
/// Friends sit down and leave together.
/// </summary>
public sealed class HeaterStation : LineStation<HeaterViewPlacement>
{
    const float SecondsToSit = 0.2f;
    const double SecondsToLeave = 0.3;

    readonly List<HeaterSeat> _seats = [];
    readonly Dictionary<string, ReactiveFloatValue> _cold = [];   // by guest: 1 when he comes, 0 when he is warm
    readonly HashSet<string> _gone = [];   // guests who did not want to wait any longer
    readonly List<string> _next = [];      // guests who are about to get seats
    readonly ReactiveValue<bool> _isBurning = new();
    HeaterConfig? _config;
    FuelItemConfig? _fuel;
    ObservableCountdownTimer _fire = null!;

    protected override double BonusPatience => _config?.BonusPatience ?? 0;

    protected override bool IsActive => base.IsActive && _config != null && _fuel != null;

    protected override void OnInit()
    {
        base.OnInit();
        _config = Session.Restaurant.EquipmentDB.Get<HeaterConfig>();
        _fuel = Session.Restaurant.ItemsDB.Get<FuelItemConfig>();
        if (!IsActive)
            return;
        var warmUpSeconds = Session.Formulas.Evaluate(FormulaId.WarmUpTime);
        _fire = new(_fuel!.WorkDuration);
        Disposables.Add(_fire);
        _fire.Expire();
        for (var i = 0; i < _config!.Slots; i++)
        {
            _seats.Add(new(i, warmUpSeconds));
            Disposables.Add(_seats[i].WarmUpTimer);
            _seats[i].Clear();
        }
        Disposables.Add(Placement!.BindData(new(_isBurning, _fire, [.. _seats.Select(static seat => seat.WarmUpTimer)], Won, Lost)));
    }

    protected override bool TryAcceptWish(WishRequest request)
    {
        switch (request.CurrentWish)
        {
            case GoToHeaterWishStep:
                Join(request);
                Freeze(Line.Find(request.ClientId)!);
                return true;
            case HeaterWarmUpWishStep:
                return TryWaitForSeat(request);
            case HeaterWishStep:
                LeaveHeater(request);
                return true;
            default:
                return false;
        }
    }

    void Freeze(QueuedClient client)
    {
        if (!_cold.TryGetValue(client.ClientId, out var cold))
        {
            cold = new();
            _cold.Add(client.ClientId, cold);
            client.ViewToken.ApplyFreezeEffect(cold);
        }
        cold.Set(1);
    }

    bool TryWaitForSeat(in WishRequest request)
    {
        if (Line.Find(request.ClientId) is not { } client)
            return false;
        var shared = FindPatienceOfFriends(client);
        var wish = request.WishTokenFactory(this);
        client.WishToken = wish;
        if (shared is { IsDisposed: false, IsExpired: false })
            wish.StartPatience(shared, () => Fail(client), autoDispose: false);
        else
            wish.StartPatience(GetPatience(request.CurrentWish, client.ViewToken, BonusPatience), () => Fail(client), autoDispose: false);
        if (FindSeat(client.ClientId) is { } reserved)
            SitDown(client, reserved);
        Line.RefreshCurrent();
        return true;
    }

    /// <summary>Friends have one patience: finds the timer of those who wait already.</summary>
    PatienceTimer? FindPatienceOfFriends(QueuedClient client)
    {
        foreach (var other in Line.Queue)
            if (other != client && other.IsInGroupOf(client) && other.WishToken is { IsDisposed: false } wish)
                return wish.Wish.PatienceTimer;
        return null;
    }

    protected override void OnModelStep(double seconds)
    {
        var isFrozen = Session.GameplayEffects.IsActive(FreezeKind.Freeze);
        _fire.SetPaused(isFrozen);
        _isBurning.Value = !_fire.IsExpired;
        foreach (var seat in _seats)
            WarmUp(seat, isHeated: _isBurning.Value && !isFrozen);
        foreach (var seat in _seats)
            if (seat is { IsWarm: true, Wish: not null } && IsGroupWarm(seat))
                seat.ReleaseWish();
        if (_isBurning.Value && Line.Current.Value is { } next)
            SeatGroup(next);
    }

    void WarmUp(HeaterSeat seat, bool isHeated)
    {
        if (seat.IsSeated)
        {
            seat.WarmUpTimer.SetPaused(!isHeated);
            _cold[seat.ClientId!].Set(1 - (float)seat.WarmUpTimer.Progress);
        }
        else if (seat is { IsFree: false, Body: null } && !IsExpected(seat.ClientId!))
            seat.Clear();
    }

    bool IsGroupWarm(HeaterSeat seat)
    {
        foreach (var other in _seats)
            if (other.IsInGroupOf(seat) && !other.IsWarm)
                return false;
        return true;
    }

    /// <summary>Gives seats to all who have come together, or to none of them yet.</summary>
    void SeatGroup(QueuedClient first)
    {
        _next.Clear();
        if (first.Group is { Id: not "" } friends)
        {
            for (var i = 0; i < friends.Count; i++)
                AddIfUnseated(friends.MemberIds[i]);
        }
        else
            AddIfUnseated(first.ClientId);
        if (CountFreeSeats() < _next.Count)
            return;
        foreach (var id in _next)
        {
            var seat = _seats.Find(static seat => seat.IsFree)!;
            seat.Reserve(id, first.Group);
            // A guest who is still on his way sits down when he arrives.
            if (Line.Find(id) is { WishToken: { IsDisposed: false, Wish: HeaterWarmUpWishStep } } client)
                SitDown(client, seat);
        }
    }

    int CountFreeSeats()
    {
        var count = 0;
        foreach (var seat in _seats)
            if (seat.IsFree)
                count++;
        return count;
    }

    void AddIfUnseated(string id)
    {
        if (!_gone.Contains(id) && FindSeat(id) == null)
            _next.Add(id);
    }

    HeaterSeat? FindSeat(string clientId)
    {
        foreach (var seat in _seats)
            if (seat.ClientId == clientId)
                return seat;
        return null;
    }

    /// <summary>Whether a guest stands in line, or will come to it.</summary>
    bool IsExpected(string id) => Line.Find(id) != null || (!_gone.Contains(id) && Session.Clients.TryGetClient(id, out _));

    void SitDown(QueuedClient client, HeaterSeat seat)
    {
        var body = client.ViewToken;
        var place = Placement!.GetWarmUpSlotCoordinates(seat.Index);
        Line.Remove(client);
        seat.Take(client);
        Disposable.Create(seat.Clear).AddTo(body);
        client.WishToken!.Complete(new(WishStep.Outcome.Success));
        Line.RefreshCurrent();
        body.MoveTo(Placement.ProjectOnFloorPlane(place), _ =>
        {
            seat.BeginWarmUp();
            body.SetStateFlag(ClientStateFlags.Sitting, true);
            body.SetLookDirection(place.Side);
            body.SlideTo(place.Position, SecondsToSit);
        });
    }

    void LeaveHeater(in WishRequest request)
    {
        var id = request.ClientId;
        if (FindSeat(id) is not { Body: { } body } seat)
        {
            _gone.Add(id);   // his patience was over
            Leave(request);
            return;
        }
        var wish = request.WishTokenFactory(this);
        seat.Leave(wish);
        var place = Placement!.GetWarmUpSlotCoordinates(seat.Index);
        body.SetStateFlag(ClientStateFlags.Sitting, false);
        body.SetLookDirection(place.Side);
        body.SlideTo(Placement.ProjectOnFloorPlane(place).Position, SecondsToSit);
        body.Wait(SecondsToLeave).Subscribe(_ =>
        {
            body.Dispose();
            wish.CompleteAndRelease(new(WishStep.Outcome.Success));
        });
    }

    public override void HearTap(string clientId)
    {
        if (FindSeat(clientId) is not { IsSeated: true })
            base.HearTap(clientId);
        else if (!_isBurning.Value)
            Tap();
    }

    protected override void Attend(AgentActionHandle waiter)
    {
        if (!waiter.Hands.Remove(_fuel!))
        {
            AskFor([_fuel!], waiter);
            return;
        }
        _fire.Restart();
        waiter.Dispose();
    }

    public override void Stop()
    {
        base.Stop();
        foreach (var seat in _seats)
        {
            seat.ReleaseWish();
            seat.Body?.Dispose();
            seat.Clear();
        }
        _cold.Clear();
        _gone.Clear();
        if (IsActive)
            _fire.Expire();
        _isBurning.Value = false;
    }
}
