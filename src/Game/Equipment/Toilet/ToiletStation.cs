using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.Models;
using Game.World;

namespace Game.Equipment;

/// <summary>The toilet. It takes one guest at a time, and nobody when it is dirty, until the waiter has cleaned it.</summary>
public sealed class ToiletStation : LineStation<ToiletViewPlacement>, IToiletStation
{
    readonly ReactiveValue<ToiletOccupancy> _occupancy = new(new());
    ToiletConfig? _config;
    CleanerItemConfig? _cleaner;
    ObservableCountdownTimer? _cleaning;
    double _secondsInside;

    ToiletViewPlacement? IToiletStation.Placement => Placement;

    bool IToiletStation.IsActive => IsActive;

    public bool IsDirty => NeedsCleaning(_occupancy.Value);

    public bool IsCleaning => _occupancy.Value.IsCleaning;

    public bool IsBusy => _occupancy.Value.IsBusy;

    protected override double BonusPatience => _config?.BonusPatience ?? 0;

    protected override bool IsActive => base.IsActive && _config != null;

    bool NeedsCleaning(ToiletOccupancy toilet) => _config != null && toilet.UseCount >= _config.DirtyCount;

    protected override void OnInit()
    {
        base.OnInit();
        _config = Session.Restaurant.EquipmentDB.Get<ToiletConfig>();
        _cleaner = Session.Restaurant.ItemsDB.Get<CleanerItemConfig>();
        if (!IsActive)
            return;
        _secondsInside = Session.Formulas.Evaluate(FormulaId.ToiletUseDuration);
        Disposables.Add(Placement!.BindData(new(
            IsOpen: Observe(static toilet => !toilet.IsBusy),
            IsDirty: Observe(NeedsCleaning),
            IsCleaning: Observe(static toilet => toilet.IsCleaning),
            Won, Lost)));
        Disposables.Add(Session.Events.OnInstantCleanRequest.AddListener(CleanAtOnce));
    }

    IObservable<bool> Observe(Func<ToiletOccupancy, bool> question) => _occupancy.Select(question).DistinctUntilChanged();

    protected override bool TryAcceptWish(WishRequest request)
    {
        switch (request.CurrentWish)
        {
            case GoToToiletWishStep:
                Join(request);
                return true;
            case ToiletUseWishStep:
                return TryTakeOrder(request);
            case ToiletOutWish:
                Leave(request);
                return true;
            default:
                return false;
        }
    }

    protected override void OnModelStep(double seconds)
    {
        if (!IsBusy && !IsDirty && Line.Current.Value is { } next)
            LetIn(next);
    }

    /// <summary>Lets a guest in. He pays, and is gone for a while.</summary>
    void LetIn(QueuedClient client)
    {
        var body = client.ViewToken;
        var wish = client.WishToken!;
        Line.Remove(client);
        Earn(PriceCalculator.GetWishPrice(wish.Wish), GenericOperationSource.WishOrderCompleted, body);
        wish.Complete(new(WishStep.Outcome.Success));
        _occupancy.Value = _occupancy.Value.WithOccupant(body, wish);
        Disposable.Create(() => _occupancy.Value = _occupancy.Value.Vacated()).AddTo(body);
        body.MoveTo(Placement!.GetUseCoordinates(), static inside => inside.SetStateFlag(ClientStateFlags.Indoors, true));
        body.Wait(_secondsInside).Subscribe(_ =>
        {
            wish.Dispose();
            body.Dispose();
        });
    }

    protected override void Attend(AgentActionHandle waiter)
    {
        if (IsBusy || !IsDirty || _cleaner == null)
            waiter.Dispose();
        else if (waiter.Hands.Contains(_cleaner))
            Clean(waiter);
        else
            AskFor([_cleaner], waiter);
    }

    /// <summary>Lets the waiter clean. The cloth is used up, and from now on the toilet counts as clean.</summary>
    void Clean(AgentActionHandle waiter)
    {
        waiter.Hands.Remove(_cleaner!);
        _occupancy.Value = _occupancy.Value.WithCleaner(waiter);
        waiter.MoveTo(Placement!.GetCleanCoordinates(), static there => there.SetInteraction(AgentInteraction.WashInteraction));
        _cleaning = CreateWorkTimer(_cleaner!.CleanDuration);
        // The cleaning also ends when the waiter is called away.
        _cleaning.ObserveCompleted(Scheduler, includeDisposal: true).Take(1).Subscribe(_ => FinishCleaning(waiter));
        waiter.RunTimer(_cleaning);
    }

    void FinishCleaning(AgentActionHandle waiter)
    {
        _cleaning = null;
        if (_occupancy.Value.Cleaner == waiter)
            _occupancy.Value = _occupancy.Value.WithoutCleaner();
        if (!waiter.IsDisposed)
            waiter.MoveTo(Placement!.GetAgentCoordinates(), static done => done.Dispose());
    }

    void CleanAtOnce()
    {
        if (!IsDirty && !IsCleaning)
            return;
        _occupancy.Value = _occupancy.Value.WithoutCleaner();
        _cleaning?.Expire();
    }

    public override void Stop()
    {
        base.Stop();
        var toilet = _occupancy.Value;
        toilet.OccupantToken?.Dispose();
        toilet.Occupant?.Dispose();
        toilet.Cleaner?.Dispose();
        _occupancy.Value = new();
    }
}
