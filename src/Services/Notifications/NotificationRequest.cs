using Engine;
using Varnholt.Tools.EnumExtensions;

namespace Services.Notifications;

/// <summary>A notice that the player shall get while he is not playing. The <see cref="ScheduleSolver"/> finds the moment for it.</summary>
/// <param name="Type">The caller's kind of notice, by which requests are called off.</param>
/// <param name="SlotMask">The slots of the day in which the notice may come; 0 for any time of the day.</param>
/// <param name="Priority">Requests with a greater number get their moment first.</param>
/// <param name="IsUnique">The request takes the place of all waiting ones of its type.</param>
public readonly record struct NotificationRequest(
    uint Type, DateTime SendAfter, DateTime SendBefore, uint SlotMask, uint Priority, string Title, string Text, bool IsUnique)
{
    public const uint AnySlotMask = uint.MaxValue;
    public const uint IgnoreSlotsMask = 0;

    public bool HasSlotsSpecified => SlotMask != IgnoreSlotsMask;

    /// <summary>Asks for a notice. The number of its type is its priority as well.</summary>
    public static NotificationRequest Create<TType>(TType type, DateTime sendAfter, string title, string text)
        where TType : struct, Enum =>
        Create(type, sendAfter, DateTime.MaxValue, IgnoreSlotsMask, title, text);

    /// <inheritdoc cref="Create{TType}(TType, DateTime, string, string)"/>
    public static NotificationRequest Create<TType>(TType type, DateTime sendAfter, DateTime sendBefore, string title, string text)
        where TType : struct, Enum =>
        Create(type, sendAfter, sendBefore, IgnoreSlotsMask, title, text);

    /// <inheritdoc cref="Create{TType}(TType, DateTime, string, string)"/>
    public static NotificationRequest Create<TType, TSlots>(TType type, DateTime sendAfter, TSlots slotMask, string title, string text)
        where TType : struct, Enum where TSlots : struct, Enum =>
        Create(type, sendAfter, DateTime.MaxValue, EnumTools<TSlots>.To<uint>(slotMask), title, text);

    /// <inheritdoc cref="Create{TType}(TType, DateTime, string, string)"/>
    public static NotificationRequest Create<TType, TSlots>(
        TType type, DateTime sendAfter, DateTime sendBefore, TSlots slotMask, string title, string text)
        where TType : struct, Enum where TSlots : struct, Enum =>
        Create(type, sendAfter, sendBefore, EnumTools<TSlots>.To<uint>(slotMask), title, text);

    static NotificationRequest Create<TType>(
        TType type, DateTime sendAfter, DateTime sendBefore, uint slotMask, string title, string text) where TType : struct, Enum
    {
        var number = EnumTools<TType>.To<uint>(type);
        return new(number, ToLocalTime(sendAfter), ToLocalTime(sendBefore), slotMask, number, title, text, IsUnique: true);
    }

    public static DateTime ToLocalTime(DateTime time) => time.Kind == DateTimeKind.Utc ? Calendar.ToWallClock(time) : time;

    public NotificationRequest AllowMultiple() => this with { IsUnique = false };

    public NotificationRequest WithSlotMaskAny() => this with { SlotMask = AnySlotMask };

    public NotificationRequest WithSlotMaskIgnore() => this with { SlotMask = IgnoreSlotsMask };
}

/// <summary>A notice that has its moment.</summary>
/// <param name="Time">The player's local time.</param>
public readonly record struct ScheduledNotification(uint Type, DateTime Time, string Title, string Text);
