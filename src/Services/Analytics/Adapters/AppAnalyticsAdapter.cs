/*
 * Passes events and user properties on to an analytics service once InitAsync has run, and puts
 * them into the pending store of the base class until then. Advertisement revenue gets a fixed
 * event of its own, and other events go through a shared writer that builds their parameters.
 */
using System.Globalization;

namespace Services.Analytics;

/// <summary>Tells the app-analytics service everything. Advertisements are told in the form that it expects.</summary>
public sealed class AppAnalyticsAdapter(IAppAnalyticsService service) : BaseAdapter
{
    readonly AppAnalyticsParametersWriter _writer = new();
    bool _isStarted;

    public override Task InitAsync()
    {
        if (_isStarted)
            return Task.CompletedTask;
        // Raised before CommitPending, since ProcessEvent and Set only store things while it is
        // false.
        _isStarted = true;
        service.SetCollectionEnabled(true);
        CommitPending();
        return Task.CompletedTask;
    }

    public override void ProcessEvent(IAnalyticsEvent @event)
    {
        if (!_isStarted)
            PushToPending(@event);
        else if (@event is AdRevenueEvent revenue)
            TellRevenue(revenue);
        else if (Write(@event, _writer))
            service.LogEvent(@event.Name, _writer.BuildParams());
    }

    public override void Set(string name, object value)
    {
        // The invariant culture keeps the text of a number the same in every language of the
        // device, such as 1.5 and not 1,5.
        if (_isStarted)
            service.SetUserProperty(name, Convert.ToString(Simplify(value), CultureInfo.InvariantCulture)!);
        else
            PushToPending(name, value, once: false);
    }

    public override void SetOnce(string name, object value) => Set(name, value);

    public override void Forget()
    {
        service.SetCollectionEnabled(false);
        base.Forget();
    }

    void TellRevenue(AdRevenueEvent revenue) => service.LogEvent("ad_impression",
        new("ad_platform", revenue.Platform.ToString()),
        new("ad_source", revenue.NetworkName.StringValue),
        new("ad_unit_name", revenue.UnitName.StringValue),
        new("ad_format", revenue.AdFormat.StringValue),
        new("value", revenue.RevenueUsd.DoubleValue),
        new("currency", "USD"));
}
