using Engine;
using Newtonsoft.Json;
using Services.Storage;
using SVCore;

namespace Game.Models;

/// <summary>Moments until which something lasts, each under a name. They stay when they have passed.</summary>
public sealed class DeadlineTimersData : TypedStorageFrontend<DeadlineTimersData>
{
    [JsonProperty("dts"), JsonConverter(typeof(ReactiveEntriesConverter<string, DateTime>))]
    readonly ReactiveDictionary<string, ReactiveValue<DateTime>> _deadlines = [];

    public override string StorageKey => "dts";

    static DateTime Now => CoreHub.Time.Now;

    /// <summary>The earliest of all moments as long as none was set.</summary>
    public IReadOnlyReactiveValue<DateTime> ObserveDeadline(string name) => DeadlineOf(name);

    public bool TryGetDeadline(string name, out DateTime deadline)
    {
        var isKnown = _deadlines.TryGetValue(name, out var found);
        deadline = isKnown ? found!.Value : default;
        return isKnown;
    }

    /// <summary>Negative once it has passed, zero when there is none.</summary>
    public TimeSpan TimeLeft(string name) => TryGetDeadline(name, out var deadline) ? deadline - Now : TimeSpan.Zero;

    /// <summary>As it is shown: rounded, and never below 0.</summary>
    public int SecondsLeft(string name) => (int)Math.Clamp(Math.Round(TimeLeft(name).TotalSeconds), 0, int.MaxValue);

    public void SetDeadline(string name, DateTime deadline)
    {
        DeadlineOf(name).Value = deadline;
        SetDirty(true);
    }

    public void SetFromNow(string name, TimeSpan span) => SetDeadline(name, Now + span);

    /// <summary>One that has passed begins anew.</summary>
    public void Extend(string name, TimeSpan span)
    {
        if (TimeLeft(name) <= TimeSpan.Zero)
            SetFromNow(name, span);
        else
            SetDeadline(name, DeadlineOf(name).Value + span);
    }

    public override void ResetToDefaults()
    {
        foreach (var deadline in _deadlines.Values)
            deadline.Value = default;
    }

    ReactiveValue<DateTime> DeadlineOf(string name)
    {
        if (!_deadlines.TryGetValue(name, out var deadline))
            _deadlines.Add(name, deadline = new());
        return deadline;
    }
}
