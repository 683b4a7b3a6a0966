using Game.Boosts;
using Game.Config;
using Game.Equipment;
using Game.World;

namespace Game.Clients;

/// <summary>Knows what a served wish is worth: less when the guest has lost patience, and more with some boosts.</summary>
public sealed class WishPriceCalculator(FormulasEvaluator formulas, RestaurantConfig restaurant, ModifiersContext modifiers)
{
    readonly IFormula _priceByTimer = formulas.Formulas[FormulaId.PriceByTimer];
    readonly ReceptionConfig? _reception = restaurant.EquipmentDB.Get<ReceptionConfig>();
    readonly TableConfig? _table = restaurant.EquipmentDB.Get<TableConfig>();
    readonly ToiletConfig? _toilet = restaurant.EquipmentDB.Get<ToiletConfig>();

    /// <param name="phase">A <see cref="PatiencePhase"/>; up to green nothing is lost.</param>
    public int GetPrice(int basePrice, int phase) =>
        modifiers.Apply((int)Math.Ceiling(_priceByTimer.Evaluate(basePrice, Math.Max(phase, 0))), ModifierKind.Price);

    public int GetWishPrice(WishStep? wish, int phase) => wish switch
    {
        ReceptionPayWish => GetPrice(_reception?.TipsPrice ?? 0, phase),
        TableRequestWishStep => GetPrice(_table?.AssignationPrice ?? 0, phase),
        ToiletUseWishStep => GetPrice(_toilet?.Price ?? 0, phase),
        OrderWishStep order => PriceOf(order, phase),
        _ => 0,
    };

    /// <summary>The price for the guest who waits for this wish, as patient as he is now.</summary>
    public int GetPrice(int basePrice, WishStep wish) => GetPrice(basePrice, PhaseOf(wish));

    /// <inheritdoc cref="GetPrice(int, WishStep)"/>
    public int GetWishPrice(WishStep wish) => GetWishPrice(wish, PhaseOf(wish));

    static int PhaseOf(WishStep wish) => (int)(wish.PatienceTimer?.Phase ?? PatiencePhase.Green);

    int PriceOf(OrderWishStep order, int phase)
    {
        var price = 0;
        foreach (var item in order.Items)
            if (item is IOrderableItem orderable)
                price += GetPrice(orderable.Price, phase);
        return price;
    }
}
