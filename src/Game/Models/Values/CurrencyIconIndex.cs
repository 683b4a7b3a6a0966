using Game.Config;

namespace Game.Models;

/// <summary>Which of the common icons stands for a currency; most have a picture of their own instead.</summary>
public static class CurrencyIconIndex
{
    public static IconKind IconOf(CurrencyTypeEnum currency) => currency switch
    {
        CurrencyTypeEnum.Soft => IconKind.Coin,
        CurrencyTypeEnum.Hard => IconKind.Diamond,
        CurrencyTypeEnum.Patience => IconKind.Patience,
        _ => IconKind.None,
    };
}
