using Engine;
using Game.Config;
using Game.Models;
using Game.World;
using Varnholt.Tools;
using Node = Game.Config.ClientSequenceJConfig.DerandomizedSequence.DerandomizedNode;

namespace Game.Clients;

/// <summary>A way to plan visits, which the configuration of a restaurant can name. All guests share it, so it has no state.</summary>
public abstract class ScriptableWishListBuilder : Asset, IWishListBuilder
{
    public List<WishStep> BuildWishList(Node node, LevelId level, RestaurantConfig restaurant, FormulasEvaluator formulas)
    {
        var visit = new Visit(node, level, restaurant, formulas);
        Build(visit);
        return visit.Steps;
    }

    protected abstract void Build(Visit visit);

    /// <summary>A visit in the making.</summary>
    protected readonly struct Visit(Node node, LevelId level, RestaurantConfig restaurant, FormulasEvaluator formulas)
    {
        public List<WishStep> Steps { get; } = [];

        public Node Node => node;

        public ItemsDB Items => restaurant.ItemsDB;

        public FormulasEvaluator Formulas => formulas;

        public bool Has(ClientSequenceJConfig.NodeFlags flag) => (node.Flags & flag) != 0;

        /// <summary>Equipment of this kind, or null when the restaurant has none in this level yet.</summary>
        public T? GetEquipment<T>() where T : Equipment.BaseEquipmentConfig =>
            restaurant.EquipmentDB.Get<T>() is { } config && level.Level >= config.RestaurantLevelLock ? config : null;

        /// <param name="patience">Without it the guest waits for ever.</param>
        public void Add(WishStep step, WishRouteTemplates? precondition = null, FormulaId? patience = null)
        {
            step.Precondition = precondition;
            if (patience is { } formula)
                step.Timeout = GetPatience(formula);
            Steps.Add(step);
        }

        PatienceProfile GetPatience(FormulaId formula) => Has(ClientSequenceJConfig.NodeFlags.InfinityTimeouts)
            ? PatienceProfile.Infinite
            : PatienceProfile.FromFormula(formulas.Formulas[formula]);

        public void AddOrder(IReadOnlyList<IReadOnlyList<BaseItemConfig>> orders, int index, WishRouteTemplates? precondition = null)
        {
            var items = orders[index];
            Add(new OrderWishStep(items, index, orders.Count), precondition, WishListBuilderHelper.OrderPatienceFormula(items.Count));
        }

        /// <summary>What the guest will order. Items that the restaurant does not know are left out.</summary>
        public List<IReadOnlyList<BaseItemConfig>> GetOrders(string builder)
        {
            var orders = new List<IReadOnlyList<BaseItemConfig>>();
            foreach (var order in node.Trait.Orders)
            {
                var items = new List<BaseItemConfig>();
                foreach (var code in order.Items)
                {
                    if (Items.TryGet(code, out var item))
                        items.Add(item);
                    else
                        Prod.LogWarning($"{builder}> Item {code} not found in database! Skipping.");
                }
                if (items.Count > 0)
                    orders.Add(items);
            }
            return orders;
        }
    }
}
