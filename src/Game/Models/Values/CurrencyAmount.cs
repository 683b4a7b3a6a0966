using Newtonsoft.Json;
using Varnholt.Tools;
using Varnholt.Tools.EnumExtensions;

namespace Game.Models;

/// <summary>An amount of one currency: a price, or a reward.</summary>
[JsonObject(MemberSerialization.OptIn)]
public readonly record struct CurrencyAmount
{
    [JsonConstructor]
    public CurrencyAmount(CurrencyTypeEnum currency, int amount) => (Currency, Amount) = (currency, amount);

    /// <summary>Finds the currency by its name. An unknown name becomes the currency 0, which does not exist.</summary>
    public CurrencyAmount(string currency, int amount) : this(EnumTools<CurrencyTypeEnum>.From(currency), amount) { }

    [JsonProperty("currency"), JsonConverter(typeof(IntEnumConverter))]
    public CurrencyTypeEnum Currency { get; }

    [JsonProperty("amount")]
    public int Amount { get; }
}
