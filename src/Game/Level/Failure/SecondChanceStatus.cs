namespace Game.Level;

/// <summary>Says why the player cannot have a second chance; None when he can.</summary>
public enum SecondChanceStatus
{
    None = 0,
    NotAvailable = 1,
    NotEnoughCurrency = 2,
}
