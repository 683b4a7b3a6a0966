using System.IO;
using System.Linq;
using Engine;
using Game.Config;

namespace Tables;

/// <summary>
/// Reads the kinds of guests from traits.tsv and trait-orders.tsv, and their looks from databases/guests.xml. A kind can have any number of
/// looks, but a trait of the document only two. So each kind becomes a trait for every two of its looks.
/// </summary>
sealed class GuestTables
{
    const string Guests = "databases/guests";

    readonly Dictionary<string, Kind> _kinds = [];

    /// <summary>A kind of guests, with the looks and orders that they have in common.</summary>
    public sealed class Kind(Row row, int leastOrders, int mostOrders)
    {
        public readonly List<string> Traits = [];
        public readonly Dictionary<int, List<(TraitOrderConfig Order, Row Row)>> Orders = [];
        public readonly List<ClientViewType> Looks = row.Has("look") ? [row.Name<ClientViewType>("look")] : [];

        public Row Row => row;

        public int LeastOrders => leastOrders;

        public int MostOrders => mostOrders;
    }

    public GuestTables(ItemTable items, Mistakes mistakes)
    {
        var table = Table.Read("traits", mistakes);
        table.ExpectUnique("name");
        foreach (var row in table.Rows)
            _kinds.TryAdd(row["name"], new(row, row.Int("orders_min"), row.Int("orders_max")));
        foreach (var guest in Assets.Load<ClientViewsDB>(Guests) ?? new())
        {
            if (_kinds.TryGetValue(guest.Kind, out var kind))
                kind.Looks.Add(guest.Type);
            else
            {
                mistakes.Add($"content/{Guests}.xml", LineOf(guest),
                    $"{guest.Id}: there is no kind \"{guest.Kind}\" in traits.tsv{Hint(guest.Kind)}");
            }
        }
        var ordered = new HashSet<(int Restaurant, ItemCode Code)>();
        foreach (var row in Table.Read("trait-orders", mistakes).Rows)
        {
            if (!_kinds.TryGetValue(row["trait"], out var kind))
            {
                row.Report($"there is no trait \"{row["trait"]}\"{Nearest.Hint(row["trait"], _kinds.Keys)}");
                continue;
            }
            var restaurant = row.Int("restaurant", 1);
            var order = new TraitOrderConfig
            {
                code1 = row.Name<ItemCode>("item1"),
                code2 = row.Name("item2", (ItemCode?)ItemCode.Unknown),
                priority = row.Int("priority", 1),
                weight = row.Int("weight"),
            };
            foreach (var code in (ItemCode[])[order.code1, order.code2])
                if (code != ItemCode.Unknown && items.Find(restaurant, code) is not { OrderedAtTable: true })
                    row.Report($"restaurant {restaurant} serves no {code} at its tables");
            if (!kind.Orders.TryGetValue(restaurant, out var orders))
            {
                orders = [];
                kind.Orders.Add(restaurant, orders);
            }
            orders.Add((order, row));
            ordered.Add((restaurant, order.code1));
            ordered.Add((restaurant, order.code2));
        }
        foreach (var item in items.All.Where(item => item.OrderedAtTable && !ordered.Contains((item.Restaurant, item.Code))))
            item.Row.Report($"nobody in trait-orders.tsv orders {item.Code}");
        Traits = [.. _kinds.Values.SelectMany(MakeTraits)];
    }

    public TraitConfigPacket[] Traits { get; }

    public Kind? Find(string name) => _kinds.GetValueOrDefault(name);

    public string Hint(string name) => Nearest.Hint(name, _kinds.Keys);

    static int LineOf(ClientViewConfig guest)
    {
        var lines = File.ReadAllLines(DataFolders.ContentFile($"{Guests}.xml"));
        return 1 + Math.Max(0, Array.FindIndex(lines, line => line.Contains($"id=\"{guest.Id}\"")));
    }

    static IEnumerable<TraitConfigPacket> MakeTraits(Kind kind)
    {
        var row = kind.Row;
        if (kind.Looks.Count == 0)
            row.Report($"somebody in {Guests}.xml must be of this kind");
        foreach (var pair in kind.Looks.Chunk(2))
        {
            var name = kind.Traits.Count == 0 ? row["name"] : $"{row["name"]}-{kind.Traits.Count + 1}";
            kind.Traits.Add(name);
            yield return new()
            {
                name = name,
                ordersCount = row.Range("orders_min", "orders_max"),
                tableDelay = row.Range("delay_min", "delay_max"),
                ordersPeriod = row.Range("period_min", "period_max"),
                view1 = pair[0],
                view2 = pair.Length > 1 ? pair[1] : ClientViewType.Unknown,
                restaurants = [.. kind.Orders.Select(static orders => new TraitRestaurantConfigPacket
                {
                    restaurant = orders.Key,
                    orders = [.. orders.Value.Select(static one => one.Order)],
                })],
            };
        }
    }
}
