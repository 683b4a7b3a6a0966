namespace Game.Events;

/// <summary>The currencies of events, as the configuration names them. Nothing is paid with them.</summary>
public enum CompetitiveEventCurrency
{
    Unknown = 0,
    EventCurrency1, EventCurrency2, EventCurrency3, EventCurrency4, EventCurrency5,
    EventCurrency6, EventCurrency7, EventCurrency8, EventCurrency9, EventCurrency10,
}
