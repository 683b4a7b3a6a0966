namespace Services.Notifications;

/// <summary>A part of a day. Both ends belong to it, but two periods that only touch have nothing in common.</summary>
public readonly record struct Period(TimeSpan From, TimeSpan To)
{
    public static Period Zero => default;

    public static Period Infinite => new(TimeSpan.MinValue, TimeSpan.MaxValue);

    public bool IsEmpty => To <= From;

    public TimeSpan Duration => To - From;

    public bool Contains(TimeSpan time) => From <= time && time <= To;

    public bool IsIntersects(Period other) => From < other.To && To > other.From;

    public Period Intersect(Period other)
    {
        if (!IsIntersects(other))
            return Zero;
        var from = From > other.From ? From : other.From;
        var to = To < other.To ? To : other.To;
        return new(from, to);
    }
}
