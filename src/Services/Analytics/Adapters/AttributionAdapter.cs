/*
 * Reports payments, advertisement revenue and a few reached levels to an attribution service, and
 * keeps the label that the service sends back. Events that come before InitAsync are stored as
 * pending and committed once the service has started. After that ProcessEvent picks by event type,
 * and whatever fits no case is dropped.
 */
namespace Services.Analytics;

/// <summary>Tells the attribution service what a player has paid, and when he has come far.</summary>
public sealed class AttributionAdapter(AnalyticsSettings.AttributionSettings settings, IAttributionService service)
    : BaseAdapter, IAttributionProvider
{
    /// <summary>The names that the service has given to an event of this game.</summary>
    public readonly record struct Tokens(string Android, string iOS)
    {
        public string Token => Android;
    }

    static readonly Tokens _payment = new("pay001", "pay002");

    /// <summary>Levels that are worth telling when the player has reached them.</summary>
    static readonly Dictionary<int, Tokens> _milestones = new()
    {
        [3] = new("lvl003", "lvi003"),
        [50] = new("lvl050", "lvi050"),
        [150] = new("lvl150", "lvi150"),
        [300] = new("lvl300", "lvi300"),
        [500] = new("lvl500", "lvi500"),
    };

    readonly AttributionLabel _label = new();
    bool _isStarted;

    public IReadOnlyAttributionLabel AttributionLabel => _label;

    public override Task InitAsync()
    {
        if (_isStarted)
            return Task.CompletedTask;
        // The flag makes a second call do nothing. It is raised before CommitPending, because
        // ProcessEvent stores events as long as it is false.
        _isStarted = true;
        service.Start(settings.AppToken, AttributionChangedCallback);
        CommitPending();
        return Task.CompletedTask;
    }

    /// <summary>
    /// Handed to the service at its start, so the label holds no answer from it until the service
    /// calls back.
    /// </summary>
    public void AttributionChangedCallback(string clickLabel) => _label.Value = clickLabel;

    public override void ProcessEvent(IAnalyticsEvent @event)
    {
        if (!_isStarted)
        {
            PushToPending(@event);
            return;
        }
        switch (@event)
        {
            // The level must match exactly: reaching 50 is told, 51 is not.
            case LevelUpEvent levelUp when _milestones.TryGetValue(levelUp.LevelParameter.IntValue, out var milestone):
                service.TrackEvent(milestone.Token);
                break;
            // Only revenue reported by this one platform is passed on; from another it matches no
            // case.
            case AdRevenueEvent { Platform: AdRevenueEvent.PlatformEnum.Mediation } revenue:
                service.TrackAdRevenue(revenue.RevenueUsd.DoubleValue, revenue.NetworkName.StringValue,
                    revenue.UnitName.StringValue, revenue.Placement.StringValue);
                break;
            case PaymentEvent payment:
                service.TrackRevenue(_payment.Token, payment.Revenue.DoubleValue,
                    payment.CurrencyCode.StringValue, payment.TransactionId.StringValue);
                break;
        }
    }

    /// <summary>
    /// User properties are not sent to this service, nor kept as pending before the start.
    /// </summary>
    public override void Set(string name, object value) { }

    public override void SetOnce(string name, object value) { }
}
