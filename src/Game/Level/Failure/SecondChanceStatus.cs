namespace Game.Level;

/// <summary>Why there is no second chance.</summary>
public enum SecondChanceStatus
{
    None = 0,
    NotAvailable = 1,
    NotEnoughCurrency = 2,
}
