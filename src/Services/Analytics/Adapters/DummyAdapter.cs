namespace Services.Analytics;

/// <summary>Stands before a service that shall learn nothing.</summary>
public sealed class DummyAdapter : BaseAdapter
{
    public override Task InitAsync() => Task.CompletedTask;

    public override void ProcessEvent(IAnalyticsEvent @event) { }

    public override void Set(string name, object value) { }

    public override void SetOnce(string name, object value) { }
}
