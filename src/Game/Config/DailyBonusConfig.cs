using Engine;
using Game.Models;

namespace Game.Config;

/// <summary>The present that waits in the menu.</summary>
public sealed class DailyBonusConfig : Asset
{
    [Authored] CurrencyTypeEnum _currency;
    [Authored] int _amount, _cooldownInSeconds;

    public CurrencyTypeEnum Currency => _currency;

    public int Amount => _amount;

    public int CooldownInSeconds => _cooldownInSeconds;
}
