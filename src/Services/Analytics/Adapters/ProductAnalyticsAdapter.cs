namespace Services.Analytics;

/// <summary>Tells the product-analytics service everything; purchases come to it as revenue only.</summary>
public sealed class ProductAnalyticsAdapter(AnalyticsSettings.ProductAnalyticsSettings settings, IProductAnalyticsService service)
    : BaseAdapter
{
    readonly ObjectDictionaryParametersWriter _writer = new();
    string? _userId;
    bool _isStarted;

    public override Task InitAsync()
    {
        if (_isStarted)
            return Task.CompletedTask;
        _isStarted = true;
        service.Initialize(settings.ApiKey);
        if (_userId != null)
            service.SetUserId(_userId);
        CommitPending();
        return Task.CompletedTask;
    }

    public override void ProcessEvent(IAnalyticsEvent @event)
    {
        if (!_isStarted)
            PushToPending(@event);
        else if (@event is PaymentEvent payment)
            service.LogRevenue(payment.Product.StringValue, payment.Quantity.IntValue, payment.EurRevenue.DoubleValue);
        else if (Write(@event, _writer))
            service.LogEvent(@event.Name, _writer.BuildParams());
    }

    public override void Set(string name, object value)
    {
        if (_isStarted)
            service.SetUserProperty(name, Simplify(value));
        else
            PushToPending(name, value, once: false);
    }

    public override void SetOnce(string name, object value)
    {
        if (_isStarted)
            service.SetUserPropertyOnce(name, Simplify(value));
        else
            PushToPending(name, value, once: true);
    }

    public override void SetUserId(string userId)
    {
        _userId = userId;
        if (_isStarted)
            service.SetUserId(userId);
    }
}
