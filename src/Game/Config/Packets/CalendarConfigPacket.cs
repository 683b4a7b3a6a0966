using Game.Events;
using Game.Models;
using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>The level that brings a feature of the game, and the days on which it can be played.</summary>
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

    /// <summary>The weeks of the schedule, counted from 1 to 4 and then again.</summary>
    public int[]? weeks;

    [JsonConverter(typeof(IntEnumConverter))]
    public DayOfWeek startDayOfWeek, endDayOfWeek;
}
