using System.Linq;
using Engine;
using Game.Level;
using Game.Models;
using Game.World;
using Varnholt.Tools;

namespace Game.Config;

public sealed partial class ClientTraitJConfig
{
    /// <summary>Draws for one guest what the trait leaves open.</summary>
    /// <param name="random">Draws the orders. Looks and times come from the random numbers that the whole game shares.</param>
    public DerandomizedTrait ConstructDerandomized(RestaurantConfig restaurant, LevelId level, System.Random random) =>
        new(this, restaurant, level, random);

    public sealed partial class JOrder
    {
        /// <summary>An order that a guest will place.</summary>
        public sealed class RuntimeData(IReadOnlyList<ItemCode> items)
        {
            public IReadOnlyList<ItemCode> Items { get; } = [.. items];
        }
    }

    /// <summary>What one guest is like, after everything that was open has been drawn.</summary>
    public sealed class DerandomizedTrait
    {
        static readonly OrderValidator _orderValidator = new();
        static readonly List<JOrder> _validOrdersCache = [];
        static int _idGenerator = 1;

        static DerandomizedTrait() => GameLoop.OnReset(static () => _idGenerator = 1);

        internal DerandomizedTrait(ClientTraitJConfig trait, RestaurantConfig restaurant, LevelId level, System.Random random)
        {
            (RuntimeId, Id, Name) = (_idGenerator++, trait.Id, trait.Name);
            TableDelay = RandomTools.RandomFloat(trait.TableDelay.X, trait.TableDelay.Y);
            OrdersPeriod = RandomTools.RandomFloat(trait.OrdersPeriod.X, trait.OrdersPeriod.Y);
            ViewType = RandomTools.RandomItem(trait.Views);
            if (trait.Orders.Count < trait.OrdersCount.Y)
                Prod.LogError($"Invalid configuration: client {Name} has not enough order options specified!");
            var (least, most) = (trait.OrdersCount.X, Math.Max(trait.OrdersCount.X, trait.OrdersCount.Y));
            Orders = PickOrders(trait, RandomTools.RandomInt(least, most, random), restaurant, level, random);
            if (Orders.Length < least)
                Prod.LogWarning($"Level {level}: {Name} wants to order {least} times, but only {Orders.Length} orders can be made there.");
        }

        /// <summary>A number that no other guest has as long as the program runs.</summary>
        public int RuntimeId { get; }

        public string Id { get; }

        public string Name { get; }

        /// <summary>Seconds from sitting down to the first order.</summary>
        public float TableDelay { get; }

        /// <summary>Seconds between two orders.</summary>
        public float OrdersPeriod { get; }

        /// <summary>What the guest will order, in that sequence.</summary>
        public JOrder.RuntimeData[] Orders { get; }

        public ClientViewType ViewType { get; internal set; }

        /// <summary>
        /// Draws the orders of a guest, none of them twice. For his first order, those of priority 1 are preferred, and so on.
        /// </summary>
        static JOrder.RuntimeData[] PickOrders(
            ClientTraitJConfig trait, int count, RestaurantConfig restaurant, LevelId level, System.Random random)
        {
            if (count <= 0)
                return [];
            var options = _validOrdersCache;
            options.Clear();
            options.AddRange(trait.Orders.Where(order => CanBeServed(order, restaurant, level)));
            var picked = new JOrder.RuntimeData[Math.Min(count, options.Count)];
            for (var i = 0; i < picked.Length; i++)
            {
                var order = Pick(options, FindPriority(options, i + 1), random);
                options.Remove(order);
                picked[i] = new(order.Items);
            }
            return picked;
        }

        static int FindPriority(List<JOrder> options, int place)
        {
            var nearest = options[0].Priority;
            foreach (var option in options)
                if (Math.Abs(option.Priority - place) < Math.Abs(nearest - place))
                    nearest = option.Priority;
            return nearest;
        }

        static JOrder Pick(List<JOrder> options, int priority, System.Random random)
        {
            var sum = 0f;
            foreach (var option in options)
                if (option.Priority == priority)
                    sum += option.Weight;
            var hit = sum * (float)random.NextDouble();
            JOrder? last = null;
            foreach (var option in options)
            {
                if (option.Priority != priority)
                    continue;
                last = option;
                hit -= option.Weight;
                if (hit < 0)
                    break;
            }
            return last!;
        }

        static bool CanBeServed(JOrder order, RestaurantConfig restaurant, LevelId level)
        {
            foreach (var code in order.Items)
            {
                if (!restaurant.ItemsDB.TryGet(code, out var item))
                {
                    Prod.LogWarning($"{nameof(DerandomizedTrait)}> Item {code} not found in database! Skipping.");
                    return false;
                }
                if (!_orderValidator.Validate(item, restaurant.EquipmentDB, level))
                    return false;
            }
            return true;
        }
    }
}
