using Binding;
using SVCore;

namespace Game.Events;

/// <summary>A season is over, and the player has won nothing.</summary>
public sealed class UIBattleEventFailedContext : BaseUIContext
{
    readonly EnumProperty<BattleSkinType> _skin = new();

    [GameHotkey(InputActionType.NavBack)]
    public void Close() => GoBack();

    /// <summary>The next season may have begun, so the look is that of the one that is over.</summary>
    protected override void OnActivate()
    {
        base.OnActivate();
        var league = CoreHub.Models.Get<BattleEventModel>();
        _skin.Value = league.LostSeason.Value ?? league.SkinType.Value;
        league.SetLostSeason(null);
    }
}
