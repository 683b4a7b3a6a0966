using Game.Events;
using Game.Models;
using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>From which level on there is a feature, and on which days.</summary>
public sealed class CalendarConfigPacket
{
    public string? id;
    public LevelId startingLevelId;
    public CalendarConfigSchedulePacket? schedule;
}

public sealed class CalendarConfigSchedulePacket
{
    [JsonConverter(typeof(IntEnumConverter))]
    public CalendarPeriod period;

    /// <summary>Of a cycle of four, counted from 1.</summary>
    public int[]? weeks;

    [JsonConverter(typeof(IntEnumConverter))]
    public DayOfWeek startDayOfWeek, endDayOfWeek;
}
