namespace Services.Analytics;

/// <summary>Hands everything to the game's own collection.</summary>
public sealed class TRKSDKAdapter(AnalyticsSettings.TRKSettings settings) : BaseAdapter
{
    readonly ObjectDictionaryParametersWriter _writer = new();
    bool _isStarted;

    public override Task InitAsync()
    {
        if (_isStarted)
            return Task.CompletedTask;
        TRKSDK.Init(settings.ApiKey, settings.AppShortId);
        _isStarted = true;
        CommitPending();
        return Task.CompletedTask;
    }

    public override void ProcessEvent(IAnalyticsEvent @event)
    {
        if (!_isStarted)
        {
            PushToPending(@event);
            return;
        }
        switch (@event)
        {
            case LevelBeginEvent begin:
                TRKSDK.LevelStart(begin.LevelId.IntValue, begin.Attempt.IntValue);
                break;
            case LevelEndEvent end:
                TRKSDK.LevelEnd(end.LevelId.IntValue, end.Attempt.IntValue, end.LevelCompleted.BoolValue,
                    end.BoostersUsed.IntValue, end.ContinuationUsed.IntValue);
                break;
            case PaymentEvent payment:
                TRKSDK.Purchase(payment.LevelId.IntValue, payment.Product.StringValue, payment.EurRevenue.DoubleValue,
                    payment.OrderId.StringValue, payment.Receipt.StringValue, payment.WasLevelEntered.BoolValue);
                break;
            case AdRevenueEvent revenue:
                TRKSDK.AdRevenue(revenue.LevelId.IntValue, revenue.Placement.StringValue,
                    revenue.RevenueUsd.DoubleValue, revenue.Interstitial.BoolValue);
                break;
            default:
                if (Write(@event, _writer))
                    TRKSDK.TrackEvent(@event.Name, _writer.BuildParams());
                break;
        }
    }

    public override void Set(string name, object value)
    {
        if (!_isStarted)
        {
            PushToPending(name, value, once: false);
            return;
        }
        switch (Simplify(value))
        {
            case string text: TRKSDK.SetProperty(name, text); break;
            case bool flag: TRKSDK.SetProperty(name, flag); break;
            case int number: TRKSDK.SetProperty(name, (long)number); break;
            case long number: TRKSDK.SetProperty(name, number); break;
            case float number: TRKSDK.SetProperty(name, number); break;
            case double number: TRKSDK.SetProperty(name, number); break;
        }
    }

    public override void SetOnce(string name, object value) => Set(name, value);

    public override void SetBalanceId(string balanceId) => TRKSDK.SetBalanceId(balanceId);

    public override void SetUserId(string userId) => TRKSDK.SetUserId(userId);

    public override void Forget()
    {
        TRKSDK.Forget();
        base.Forget();
    }
}
