using System.Globalization;

namespace Services.Analytics;

/// <summary>
/// Stands before one analytics service and puts everything into its words. What comes before the service has started waits for it, and is
/// then told in order: first what is known about the player, then what has happened.
/// </summary>
public abstract class BaseAdapter : IDisposable
{
    readonly List<IAnalyticsEvent> _pendingEvents = [];
    readonly List<(string Name, object Value, bool Once)> _pendingProperties = [];
    readonly List<EventParameter> _parameters = [];

    /// <summary>Starts the service; a second call does nothing.</summary>
    public abstract Task InitAsync();

    public abstract void ProcessEvent(IAnalyticsEvent @event);

    public abstract void Set(string name, object value);

    /// <summary>Sets a property whose first value stays, with services that can do that.</summary>
    public abstract void SetOnce(string name, object value);

    public virtual void SetBalanceId(string balanceId) { }

    public virtual void SetUserId(string userId) { }

    /// <summary>Ends the service, because the player does not agree any more.</summary>
    public virtual void Forget() => Dispose();

    public virtual void Dispose() => GC.SuppressFinalize(this);

    protected void PushToPending(IAnalyticsEvent @event) => _pendingEvents.Add(@event);

    protected void PushToPending(string name, object value, bool once) => _pendingProperties.Add((name, value, once));

    protected void CommitPending()
    {
        foreach (var (name, value, once) in _pendingProperties)
        {
            if (once)
                SetOnce(name, value);
            else
                Set(name, value);
        }
        _pendingProperties.Clear();
        foreach (var waiting in _pendingEvents)
            ProcessEvent(waiting);
        _pendingEvents.Clear();
    }

    /// <summary>Writes down an event that the service does not treat in a way of its own.</summary>
    /// <returns>False when the event is not for this service.</returns>
    protected bool Write(IAnalyticsEvent @event, EventParametersWriter writer)
    {
        if (@event.IgnoreInDefaultBranch)
            return false;
        _parameters.Clear();
        @event.GetParametersNonAlloc(_parameters);
        writer.WriteParameters(_parameters);
        return true;
    }

    /// <summary>Turns any value into the text, boolean or number that is nearest to it.</summary>
    protected static object Simplify(object value) => value switch
    {
        string or bool or int or long or float or double => value,
        decimal number => (double)number,
        DateTime date => date.ToUnixTime(),
        IFormattable other => other.ToString(null, CultureInfo.InvariantCulture),
        _ => value.ToString() ?? "",
    };
}

public static class DateTimeExtensions
{
    const int FirstYear = 1971;

    /// <summary>Whole seconds since 1970; 0 for a date that nobody has set.</summary>
    public static long ToUnixTime(this DateTime date) => date.Year < FirstYear ? 0 : new DateTimeOffset(date).ToUnixTimeSeconds();
}
