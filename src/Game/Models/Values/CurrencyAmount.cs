using Newtonsoft.Json;
using Varnholt.Tools;
using Varnholt.Tools.EnumExtensions;

namespace Game.Models;

/// <summary>So many of one currency: a price, or a reward.</summary>
[JsonObject(MemberSerialization.OptIn)]
public readonly record struct CurrencyAmount
{
    [JsonConstructor]
    public CurrencyAmount(CurrencyTypeEnum currency, int amount) => (Currency, Amount) = (currency, amount);

    /// <summary>A name that no currency has counts as none, the number 0.</summary>
    public CurrencyAmount(string currency, int amount) : this(EnumTools<CurrencyTypeEnum>.From(currency), amount) { }

    [JsonProperty("currency"), JsonConverter(typeof(IntEnumConverter))]
    public CurrencyTypeEnum Currency { get; }

    [JsonProperty("amount")]
    public int Amount { get; }
}
