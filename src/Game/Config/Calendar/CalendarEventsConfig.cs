using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Engine;
using Game.Models;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>The calendar: when features open and events run. A feature that it does not know is always open.</summary>
public sealed class CalendarEventsConfig : Asset, IContentCheck
{
    [Authored] string _initialSeasonsDate = "2023-06-01";
    Dictionary<string, CalendarEventConfig> _config = [];
    DateTime? _origin;

    /// <summary>Seasons are counted from this day on.</summary>
    public DateTime InitialSeasonsDate
    {
        get => _origin ??= DateTime.Parse(_initialSeasonsDate, CultureInfo.InvariantCulture);
        set => _origin = value;
    }

    public bool TryGetEvent(string name, [NotNullWhen(true)] out CalendarEventConfig? config) => _config.TryGetValue(name, out config);

    public bool IsUnlocked(string name, LevelId level) => !TryGetEvent(name, out var config) || level >= config.UnlockedAt;

    public LevelId GetUnlockLevel(string name) => TryGetEvent(name, out var config) ? config.UnlockedAt : LevelId.First;

    void IContentCheck.CheckContent(Action<string> report)
    {
        if (!DateTime.TryParse(_initialSeasonsDate, CultureInfo.InvariantCulture, out _))
            report($"initialSeasonsDate: \"{_initialSeasonsDate}\" is no date");
    }

    /// <summary>Takes over the calendar of a configuration. If it has none, the former calendar stays.</summary>
    public void ApplyGameConfig(GameConfig config)
    {
        if (config.CalendarConfigPacket is not { Length: > 0 } packets)
            return;
        var entries = new Dictionary<string, CalendarEventConfig>();
        foreach (var packet in packets)
            if (!entries.TryAdd(packet.id ?? "", new(packet)))
                Prod.LogError($"CalendarEventsConfig> doublicated id {packet.id}");
        _config = entries;
    }
}
