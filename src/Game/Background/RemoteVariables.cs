using Engine;
using Game.Config;
using Newtonsoft.Json;

namespace Game.Background;

/// <summary>The currency of upgrades as the server names it in its trials. Players who take part in none get the default.</summary>
public enum EnhancementCurrencyABTestType
{
    DefaultSoft = 0,
    Soft = 1,
    UpgradePoints = 2,
}

/// <summary>The first plan of a new player as the server names it in its trials. Players who take part in none get the default.</summary>
public enum MonetizationPlanABTestType
{
    DefaultFree = 0,
    Free = 1,
    NoAds = 2,
    Premium = 3,
}

public static class ABTestExtensions
{
    public static EnhancementCurrency ToEnhancementCurrency(this EnhancementCurrencyABTestType variant) =>
        variant == EnhancementCurrencyABTestType.UpgradePoints ? EnhancementCurrency.UpgradePoints : EnhancementCurrency.Soft;

    public static MonetizationPlan ToPlanType(this MonetizationPlanABTestType variant) => variant switch
    {
        MonetizationPlanABTestType.NoAds => MonetizationPlan.NoAds,
        MonetizationPlanABTestType.Premium => MonetizationPlan.Premium,
        _ => MonetizationPlan.Free,
    };
}

/// <summary>All values that the server can change. Their fields bear the names that the server uses.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class RemoteVariablesContainer
{
    [JsonProperty("ec")] public EnhancementCurrencyABTestType EnhancementCurrency = EnhancementCurrencyABTestType.DefaultSoft;
    [JsonProperty("pos")] public MonetizationPlanABTestType PlanOnStart = MonetizationPlanABTestType.DefaultFree;
    [JsonProperty("ics")] public float IngameCameraScale = 1;
    [JsonProperty("wbv")] public int WishBubblesVariant = 1;
}

/// <summary>The values that hold now, as the game reads them.</summary>
public sealed class RemoteVariables : IRemoteValues
{
    readonly ReactiveValue<EnhancementCurrency> _enhancementCurrency = new();
    readonly ReactiveValue<MonetizationPlan> _planOnStart = new();
    readonly ReactiveValue<float> _ingameCameraScale = new();
    readonly ReactiveValue<int> _wishBubblesVariant = new();

    public RemoteVariables() => VariablesContainer.Subscribe(container =>
    {
        _enhancementCurrency.Value = container.EnhancementCurrency.ToEnhancementCurrency();
        _ingameCameraScale.Value = container.IngameCameraScale;
        _wishBubblesVariant.Value = container.WishBubblesVariant;
        _planOnStart.Value = container.PlanOnStart.ToPlanType();
    });

    public ReactiveValue<RemoteVariablesContainer> VariablesContainer { get; } = new(new());

    public IReadOnlyReactiveValue<EnhancementCurrency> EnhancementCurrency => _enhancementCurrency;

    public IReadOnlyReactiveValue<MonetizationPlan> PlanOnStart => _planOnStart;

    public IReadOnlyReactiveValue<float> IngameCameraScale => _ingameCameraScale;

    public IReadOnlyReactiveValue<int> WishBubblesVariant => _wishBubblesVariant;
}
