using Binding;
using SVCore;

namespace Game.Events;

/// <summary>The rules of the league.</summary>
public sealed class UIBattleEventHelpContext : EventHelpContext
{
    [InjectMark] readonly BattleEventModel _league = null!;

    readonly EnumProperty<BattleSkinType> _skin = new();

    protected override void OnActivate()
    {
        base.OnActivate();
        _skin.Value = _league.SkinType.Value;
    }
}
