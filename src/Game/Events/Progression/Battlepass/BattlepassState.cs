using SVCore;

namespace Game.Events;

/// <summary>The player looks at the season menu.</summary>
public sealed class BattlepassState : BaseState
{
    protected override void OnPreload() => Preload<UIBattlepassContext>();

    protected override void OnActivate() => Activate<UIBattlepassContext>();

    protected override void OnDeactivate() => Deactivate<UIBattlepassContext>();
}
