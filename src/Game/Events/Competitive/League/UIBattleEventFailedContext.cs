using Binding;
using SVCore;

namespace Game.Events;

/// <summary>A season is over, and the player has won nothing.</summary>
public sealed class UIBattleEventFailedContext : BaseUIContext
{
    [InjectMark] readonly BattleEventModel _league = null!;

    readonly EnumProperty<BattleSkinType> _skin = new();

    [GameHotkey(InputActionType.NavBack)]
    public void Close() => GoBack();

    protected override void OnActivate()
    {
        base.OnActivate();
        _skin.Value = _league.LostSeason.Value ?? _league.SkinType.Value;   // the next season may have begun
        _league.SetLostSeason(null);
    }
}
