using Game.Config;
using Game.Equipment;
using Varnholt.Tools;
using static Game.Clients.WishRouteTemplates;

namespace Game.Clients;

/// <summary>
/// Guests of a restaurant are given a table, eat, pay at the desk and go. On the way they warm up, take a photo or help themselves
/// where there is something for it.
/// </summary>
public sealed class RestaurantWishListBuilder : ScriptableWishListBuilder
{
    const double LingerTime = 1.5;   // seconds that every guest stays after the meal, even when he has missed an order

    protected override void Build(Visit visit)
    {
        if (visit.Has(ClientSequenceJConfig.NodeFlags.HotStart))
            BeThere(visit);
        else
            Arrive(visit);
        Eat(visit);
        GoToToilet(visit);
        GoToBuffet(visit, VisitTiming.AfterTable);
        GoToVending(visit, VisitTiming.AfterTable);
        CheckOut(visit);
    }

    static void BeThere(Visit visit)
    {
        visit.Add(new AutoSnackWish());
        visit.Add(new AutoTableWishStep { TraitRuntimeId = visit.Node.Trait.RuntimeId, AutoTableId = visit.Node.AutoTableId });
        visit.Add(new GoToTableWishStep { PlaceImmediately = true }, HasTable);
        visit.Add(new ReadyWishStep(), HasTable);
    }

    static void Arrive(Visit visit)
    {
        WarmUp(visit);
        GoToVending(visit, VisitTiming.BeforeCheckIn);
        GoToBuffet(visit, VisitTiming.BeforeCheckIn);
        visit.Add(new EnterReceptionWishStep(), AllServed);
        visit.Add(new TableRequestWishStep(), AllServed, FormulaId.TablePatience);
        visit.Add(new ReceptionLeaveWishStep(), ReceptionEntered);
        GoToVending(visit, VisitTiming.BeforeTable);
        GoToBuffet(visit, VisitTiming.BeforeTable);
        visit.Add(new GoToTableWishStep(), HasTable);
    }

    static void WarmUp(Visit visit)
    {
        if (!visit.Node.UseHeater || visit.GetEquipment<HeaterConfig>() == null)
            return;
        visit.Add(new GoToHeaterWishStep(), AllServed);
        visit.Add(new HeaterWarmUpWishStep(), AllServed, FormulaId.HeaterPatience);
        visit.Add(new HeaterWishStep(), HeaterReached);
    }

    static void GoToVending(Visit visit, VisitTiming timing)
    {
        if (visit.GetEquipment<VendingConfig>() is not { } machine || machine.Timing != timing)
            return;
        var isWanted = machine.IsPhotoZone ? visit.Node.UsePhotoZone : visit.Node.UseVending;
        if (!isWanted || RandomTools.RandomItem(machine.Items) is not { } item)
            return;
        visit.Add(new VendingReturnWishStep(), RuleFor(timing));
        visit.AddOrder([[item]], 0, RuleFor(timing));
        visit.Add(new VendingWishStep(), VendingReached);
    }

    static void GoToBuffet(Visit visit, VisitTiming timing)
    {
        if (!visit.Node.UseBuffet)
            return;
        if (visit.GetEquipment<BuffetConfig>() is not { ProductionItem: { } item } buffet || buffet.Timing != timing)
            return;
        visit.Add(new GoToBuffetWishStep(), RuleFor(timing));
        visit.AddOrder([[item]], 0, RuleFor(timing));
        visit.Add(new BuffetWishStep(), BuffetReached);
    }

    static WishRouteTemplates RuleFor(VisitTiming timing) => timing == VisitTiming.BeforeCheckIn ? AllServed : HasTable;

    static void Eat(Visit visit)
    {
        var trait = visit.Node.Trait;
        var orders = visit.GetOrders(nameof(RestaurantWishListBuilder));
        if (visit.Node.OrderPreDish && visit.Items.TryGet(ItemCode.PreDish, out var preDish))
            orders.Insert(0, [preDish]);
        for (var i = 0; i < orders.Count; i++)
        {
            visit.Add(new TableIdleWishStep { IdleTime = i == 0 ? trait.TableDelay : trait.OrdersPeriod }, HasTableNoMissedOrder);
            visit.AddOrder(orders, i, HasTableNoMissedOrder);
        }
        var stay = visit.Formulas.Evaluate(FormulaId.SitAfterLastOrderTime, orders.Count);
        if (orders.Count == 0)
            stay += trait.TableDelay;
        if (stay > LingerTime)
        {
            visit.Add(new TableIdleWishStep { IdleTime = LingerTime }, HasTable);
            stay -= LingerTime;
        }
        visit.Add(new TableIdleWishStep { IdleTime = stay }, HasTableNoMissedOrder);
        visit.Add(new TableOutWish(), HasTable);
    }

    static void GoToToilet(Visit visit)
    {
        if (!visit.Node.UseToilet || visit.GetEquipment<ToiletConfig>() == null)
            return;
        visit.Add(new GoToToiletWishStep(), HasTable);
        visit.Add(new ToiletUseWishStep(), HasTable, FormulaId.ToiletPatience);
        visit.Add(new ToiletOutWish(), HasTable);
    }

    static void CheckOut(Visit visit)
    {
        visit.Add(new ReceptionWishStep(), HasTable);
        visit.Add(new ReceptionPayWish(), HasTable, FormulaId.PaymentPatience);
        visit.Add(new ReceptionLeaveWishStep(), HasTable);
        visit.Add(new LeaveWishStep());
    }
}
