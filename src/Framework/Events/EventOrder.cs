namespace SVCore;

/// <summary>When a subscriber is told, from <see cref="First"/> down to <see cref="Last"/>.</summary>
public enum EventOrder
{
    Last = 0,
    AfterNormal = 1,
    Normal = 2,
    BeforeNormal = 3,
    First = 4,
}

[Flags]
public enum EventSubscribeFlags
{
    None = 0,
    SetOrderLast = 2,
    SetOrderAfterNormal = 4,
    SetOrderBeforeNormal = 8,
    SetOrderFirst = 16,
    OrderMask = SetOrderLast | SetOrderAfterNormal | SetOrderBeforeNormal | SetOrderFirst,

    /// <summary>The subscriber hears nothing while the object of its owner is switched off.</summary>
    IgnoreEventsOnInactiveOwner = 64,

    /// <summary>The subscription takes the place of all earlier ones of the same target object.</summary>
    OneSubscriberFromOneTarget = 128,
}
