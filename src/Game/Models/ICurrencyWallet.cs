namespace Game.Models;

/// <summary>Where the player's currencies go.</summary>
public interface ICurrencyWallet
{
    int GetBalance(CurrencyTypeEnum currency);

    void Add(CurrencyTypeEnum currency, int amount, GenericOperationSource source);

    /// <summary>Is his, and counts only when he has seen it come.</summary>
    void AddPending(CurrencyTypeEnum currency, int amount, GenericOperationSource source);
}
