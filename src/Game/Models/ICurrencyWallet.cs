namespace Game.Models;

/// <summary>What holds the player's currencies.</summary>
public interface ICurrencyWallet
{
    int GetBalance(CurrencyTypeEnum currency);

    void Add(CurrencyTypeEnum currency, int amount, GenericOperationSource source);

    /// <summary>Gives the player an amount that reaches his balance only when he sees it come.</summary>
    void AddPending(CurrencyTypeEnum currency, int amount, GenericOperationSource source);
}
