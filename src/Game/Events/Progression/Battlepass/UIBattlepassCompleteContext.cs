using Game.Models;
using SVCore;

namespace Game.Events;

/// <summary>The season has ended, and the player has taken everything.</summary>
public sealed class UIBattlepassCompleteContext : BaseUIContext
{
    [InjectMark] readonly BattlepassModel _model = null!;

    [GameHotkey(InputActionType.NavBack)]
    public void Close()
    {
        if (IsStatesBusy)
            return;
        _model.CompleteSeason(GenericOperationSource.Battlepass);
        GoBack();
    }

    protected override void OnShadowClicked() => Close();
}
