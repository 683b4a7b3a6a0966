using Binding;
using SVCore;

namespace Game.Events;

/// <summary>The rules of the league.</summary>
public sealed class UIBattleEventHelpContext : BaseUIContext
{
    readonly EnumProperty<BattleSkinType> _skin = new();

    [GameHotkey(InputActionType.NavBack)]
    public void Close() => GoBack();

    protected override void OnActivate()
    {
        base.OnActivate();
        _skin.Value = CoreHub.Models.Get<BattleEventModel>().SkinType.Value;
    }

    protected override void OnShadowClicked() => Close();
}
