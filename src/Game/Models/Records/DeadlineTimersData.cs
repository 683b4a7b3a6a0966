using Engine;
using Newtonsoft.Json;
using Services.Storage;
using SVCore;

namespace Game.Models;

/// <summary>Deadlines, each under a name: until when an amulet works, for example. A deadline that has passed is kept.</summary>
public sealed class DeadlineTimersData : TypedStorageFrontend<DeadlineTimersData>
{
    [JsonProperty("dts"), JsonConverter(typeof(ReactiveEntriesConverter<string, DateTime>))]
    readonly ReactiveDictionary<string, ReactiveValue<DateTime>> _deadlines = [];

    public override string StorageKey => "dts";

    static DateTime Now => CoreHub.Time.Now;

    /// <summary>The deadline of that name, and its changes. Until one is set, it is the earliest moment that a date can have.</summary>
    public IReadOnlyReactiveValue<DateTime> ObserveDeadline(string name) => DeadlineOf(name);

    public bool TryGetDeadline(string name, out DateTime deadline)
    {
        var isKnown = _deadlines.TryGetValue(name, out var found);
        deadline = isKnown ? found!.Value : default;
        return isKnown;
    }

    /// <summary>Time until a deadline: negative once it has passed, zero when there is none.</summary>
    public TimeSpan TimeLeft(string name) => TryGetDeadline(name, out var deadline) ? deadline - Now : TimeSpan.Zero;

    /// <summary>Seconds until a deadline as players read them: rounded, and never below 0.</summary>
    public int SecondsLeft(string name) => (int)Math.Clamp(Math.Round(TimeLeft(name).TotalSeconds), 0, int.MaxValue);

    public void SetDeadline(string name, DateTime deadline)
    {
        DeadlineOf(name).Value = deadline;
        SetDirty(true);
    }

    public void SetFromNow(string name, TimeSpan span) => SetDeadline(name, Now + span);

    /// <summary>Moves a deadline further away. If it has passed, the time counts from now.</summary>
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
        if (_deadlines.TryGetValue(name, out var known))
            return known;
        var deadline = new ReactiveValue<DateTime>();
        _deadlines.Add(name, deadline);
        return deadline;
    }
}
