using Game.Models;
using SVCore;

namespace Game.Events;

/// <summary>The season has ended, and the player has taken everything.</summary>
public sealed class UIBattlepassCompleteContext : BaseUIContext
{
    [GameHotkey(InputActionType.NavBack)]
    public void Close()
    {
        if (IsStatesBusy)
            return;
        CoreHub.Models.Get<BattlepassModel>().CompleteSeason(GenericOperationSource.Battlepass);
        GoBack();
    }

    protected override void OnShadowClicked() => Close();
}
