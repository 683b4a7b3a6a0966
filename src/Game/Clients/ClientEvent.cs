namespace Game.Clients;

/// <summary>Something that a guest shows once.</summary>
public enum ClientEvent
{
    None = 0,
    OrderReceived = 1,
    Checkout = 2,
    ReceptionFail = 3,
}
