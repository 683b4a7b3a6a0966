namespace Services.Notifications;

/// <summary>From one time of a day to another. Both ends belong to it, but two periods that only touch have nothing in common.</summary>
public readonly record struct Period(TimeSpan From, TimeSpan To)
{
    public static Period Zero => default;

    public static Period Infinite => new(TimeSpan.MinValue, TimeSpan.MaxValue);

    public bool IsEmpty => To <= From;

    public TimeSpan Duration => To - From;

    public bool Contains(TimeSpan time) => From <= time && time <= To;

    public bool IsIntersects(Period other) => From < other.To && To > other.From;

    public Period Intersect(Period other) => IsIntersects(other) ? new(From > other.From ? From : other.From, To < other.To ? To : other.To) : Zero;
}
