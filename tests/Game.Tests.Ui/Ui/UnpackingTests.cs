using DevTools;
using Engine;
using Game.Models;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Ui;

/// <summary>New equipment is unpacked when a level begins, before the player's eyes.</summary>
public sealed class UnpackingTests : StartedGameTest
{
    [Fact]
    public void The_panel_of_the_hands_comes_when_nothing_is_unpacked_any_more()
    {
        var room = Window<RestaurantContext>();
        var level = new LevelId(1, 5);   // its new table stands in the corner of the panel
        FastForward.To(level with { Level = 4 });
        room.LoadWorldAsync(level.Restaurant, forceReload: true).Forget();
        GameLoop.Play(3);
        FastForward.To(level);
        CoreHub.States.Get<MainMenuState>().Restart();
        CoreHub.States.SwitchToMainMenu();
        WaitFor<MainMenuState>();
        StartLevel(level.Restaurant, level.Level);
        Assert.False(room.WaitForEquipmentUpgradeAsync().IsCompleted, "nothing is new");
        Assert.Equal(0, CanvasGroup.AlphaAt(Window<UIHUDInventoryContext>().Hands.Value!));
        WaitForPlay();
        GameLoop.Play(0.5);
        Assert.Equal(1, CanvasGroup.AlphaAt(Window<UIHUDInventoryContext>().Hands.Value!));
    }
}
