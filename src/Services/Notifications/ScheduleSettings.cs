using Varnholt.Tools.EnumExtensions;

namespace Services.Notifications;

/// <summary>When and how often the player may get notices.</summary>
/// <param name="DailyLimit">The most notices of a day. Settings without a limit are empty.</param>
/// <param name="PeriodBetweenNotifications">How long it is quiet before and after each notice.</param>
/// <param name="PeriodAfterAppClose">How long it is quiet after the player has left.</param>
public readonly record struct ScheduleSettings(int DailyLimit, TimeSpan From, TimeSpan To, TimeSpan PeriodBetweenNotifications,
    TimeSpan PeriodAfterAppClose, IReadOnlyList<TimeSlotSpecification> Slots)
{
    public bool IsEmpty => DailyLimit == 0;
}

/// <summary>A slot: a part of the day in which players look at notices.</summary>
/// <param name="Id">The slot's bit in <see cref="NotificationRequest.SlotMask"/>.</param>
/// <param name="NarrowedDuration">The length of the slot once it is known when the player likes to play.</param>
public readonly record struct TimeSlotSpecification(uint Id, TimeSpan From, TimeSpan To, TimeSpan NarrowedDuration, bool CanBeNarrowed)
{
    public static TimeSlotSpecification Fixed<T>(T id, TimeSpan from, TimeSpan to) where T : struct, Enum =>
        new(EnumTools<T>.To<uint>(id), from, to, TimeSpan.Zero, CanBeNarrowed: false);

    public static TimeSlotSpecification Flexible<T>(T id, TimeSpan from, TimeSpan to, TimeSpan narrowedDuration) where T : struct, Enum =>
        new(EnumTools<T>.To<uint>(id), from, to, narrowedDuration, CanBeNarrowed: true);
}

/// <summary>A slot of the day as it is for this player.</summary>
public sealed class TimeSlot(TimeSlotSpecification usual)
{
    readonly Period _full = new(usual.From, usual.To);
    readonly TimeSpan _narrowedDuration = usual.NarrowedDuration;
    Period? _narrowed;

    public uint Id { get; set; } = usual.Id;

    public bool CanBeNarrowed { get; set; } = usual.CanBeNarrowed;

    public Period GetFullPeriod() => _full;

    public Period GetActualPeriod() => _narrowed ?? _full;

    /// <summary>Shortens the slot to its narrowed duration, as near to this time as its full period allows.</summary>
    public void NarrowAround(TimeSpan time)
    {
        var half = _narrowedDuration / 2;
        var from = time - half;
        if (_full.From > from)
            from = _full.From;
        else if (_full.To < time + half)
            from = _full.To - _narrowedDuration;
        _narrowed = new(from, from + _narrowedDuration);
    }
}

[Flags]
public enum DefaultSlotType : uint
{
    None = 0,
    Morning = 1,
    LunchBreak = 2,
    Evening = 4,
    All = uint.MaxValue,
}

public static class DefaultScheduleSettings
{
    public static ScheduleSettings CreateDefault() => new(2, Hours(9), Hours(21), Hours(3), Hours(3), CreateDefaultSlots());

    /// <summary>Lets all notices come at once, day and night, for developers.</summary>
    public static ScheduleSettings CreateUnrestricted() => new(int.MaxValue, Hours(0), Hours(24), Hours(0), Hours(0), CreateDefaultSlots());

    public static IReadOnlyList<TimeSlotSpecification> CreateDefaultSlots() =>
    [
        TimeSlotSpecification.Fixed(DefaultSlotType.Morning, Hours(9), Hours(11)),
        TimeSlotSpecification.Flexible(DefaultSlotType.LunchBreak, Hours(14), Hours(16), TimeSpan.FromMinutes(30)),
        TimeSlotSpecification.Fixed(DefaultSlotType.Evening, Hours(19), Hours(21)),
    ];

    static TimeSpan Hours(int hours) => new(hours, 0, 0);
}
