using Engine;
using Newtonsoft.Json;

namespace Game.Config;

/// <summary>A kind of guest in one restaurant: how such guests look, when they order, and what.</summary>
public sealed partial class ClientTraitJConfig : JSONConfig, ClientTraitJConfig.IWriteAccess
{
    [JsonProperty("n")] string? _name;
    [JsonProperty("op")] Vector2 _ordersPeriod;
    [JsonProperty("td")] Vector2 _tableDelay;
    [JsonProperty("oc")] Vector2Int _ordersCount;
    [JsonProperty("ow")] List<JOrder>? _orders;
    [JsonProperty("v")] List<ClientViewType>? _views;

    /// <summary>Writes the values while a configuration is converted. The game itself only reads them.</summary>
    public interface IWriteAccess
    {
        string Id { get; set; }
        string Name { get; set; }
        Vector2Int OrdersCount { get; set; }
        List<JOrder> Orders { get; set; }
        List<ClientViewType> Views { get; set; }
        Vector2 OrdersPeriod { get; set; }
        Vector2 TableDelay { get; set; }
    }

    public ClientTraitJConfig() { }

    /// <summary>Copies a trait. The copy has lists of its own, so that it can be changed.</summary>
    public ClientTraitJConfig(ClientTraitJConfig other)
    {
        _id = other._id;
        _name = other._name;
        _ordersPeriod = other._ordersPeriod;
        _tableDelay = other._tableDelay;
        _ordersCount = other._ordersCount;
        _orders = other._orders == null ? null : [.. other._orders];
        _views = other._views == null ? null : [.. other._views];
    }

    public string Name => _name ?? "";

    /// <summary>Seconds between two orders, at least and at most.</summary>
    public Vector2 OrdersPeriod => _ordersPeriod;

    /// <summary>Seconds from sitting down to the first order, at least and at most.</summary>
    public Vector2 TableDelay => _tableDelay;

    public Vector2Int OrdersCount => _ordersCount;

    public IReadOnlyList<JOrder> Orders => _orders ??= [];

    public IReadOnlyList<ClientViewType> Views => _views ??= [];

    string IWriteAccess.Id { get => Id; set => _id = value; }
    string IWriteAccess.Name { get => Name; set => _name = value; }
    Vector2Int IWriteAccess.OrdersCount { get => _ordersCount; set => _ordersCount = value; }
    List<JOrder> IWriteAccess.Orders { get => _orders ??= []; set => _orders = value; }
    List<ClientViewType> IWriteAccess.Views { get => _views ??= []; set => _views = value; }
    Vector2 IWriteAccess.OrdersPeriod { get => _ordersPeriod; set => _ordersPeriod = value; }
    Vector2 IWriteAccess.TableDelay { get => _tableDelay; set => _tableDelay = value; }

    public override void Validate()
    {
        base.Validate();
        _orders ??= [];
        _name ??= "";
    }

    /// <summary>Something that such a guest may order: one item, or two together.</summary>
    [JsonObject(MemberSerialization.OptIn)]
    public sealed partial class JOrder : JOrder.IWriteAccess
    {
        [JsonProperty("_items")] List<ItemCode> _items = [];
        [JsonProperty("_priority")] int _priority;
        [JsonProperty("_weight")] float _weight;

        /// <summary>Writes the values while a configuration is converted. The game itself only reads them.</summary>
        public interface IWriteAccess
        {
            List<ItemCode> Items { get; set; }
            int Priority { get; set; }
            float Weight { get; set; }
        }

        public IReadOnlyList<ItemCode> Items => _items;

        /// <summary>Whether this suits best as the first order of a guest (1), as the second (2), and so on.</summary>
        public int Priority => _priority;

        /// <summary>How likely this order is, compared with others of the same priority.</summary>
        public float Weight => _weight;

        List<ItemCode> IWriteAccess.Items { get => _items; set => _items = value; }
        int IWriteAccess.Priority { get => _priority; set => _priority = value; }
        float IWriteAccess.Weight { get => _weight; set => _weight = value; }
    }
}
