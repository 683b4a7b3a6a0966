using System.Linq;
using Engine;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.World;
using SVCore;

namespace Game.Tests.Tutorial;

/// <summary>Somebody who has never played, and only clicks what he is shown.</summary>
public sealed class FirstStepsTests : StartedGameTest
{
    const float SecondsBetweenClicks = 1.3f;

    /// <summary>Pixels from the tip of an arrow to what it means.</summary>
    static readonly Vector3 _belowArrow = new(0, -40, 0);

    [Fact]
    public void Whoever_only_clicks_where_an_arrow_points_wins_the_first_level()
    {
        ClickButton("Play/Button");
        WaitFor<BriefingState>();
        ClickButton("Play");
        WaitFor<LevelState>();
        WaitForPlay();
        for (var seconds = 0f; seconds < 200 && CoreHub.States.Current is LevelState; seconds += SecondsBetweenClicks)
        {
            if (FindArrow() is { } place)
                Click(place + _belowArrow);
            GameLoop.Play(SecondsBetweenClicks);
        }
        WaitFor<LevelResultState>();
        Assert.True(CoreHub.States.Get<LevelResultState>().Data.IsCompleted);
        Assert.Equal(new LevelId(1, 2), CoreHub.Models.Get<ProgressModel>().Current.Value);
        Assert.Empty(Errors);
    }

    static void ClickButton(string path)
    {
        var button = CoreHub.ContextManager.Root2D.GetAllInChildren<Button>().Last(button => button.SceneObject.Path.EndsWith("/" + path, StringComparison.Ordinal));
        Click(OnScreen(button.Transform));
    }

    /// <summary>Over what is to be tapped, or over a table that can be chosen.</summary>
    static Vector3? FindArrow()
    {
        if (CoreHub.ContextManager.Root2D.GetAllInChildren<Image>().FirstOrDefault(static image => image.Sprite?.Name == "fx/arrow") is { } arrow)
            return OnScreen(arrow.Transform);
        return Window<RestaurantContext>().View!.GetAllInChildren<SpriteRenderer>().FirstOrDefault(static sprite => sprite.Sprite?.Name == "fx/arrow") is { } choice
            ? CoreHub.FloatingHintManager.WorldCamera!.WorldToScreen(choice.Transform.Position) : null;
    }

    static Vector3 OnScreen(Transform shown) => shown.GetInParents<Canvas>(true)!.ViewCamera!.WorldToScreen(shown.Position);

    static void Click(Vector3 place)
    {
        foreach (var kind in (DeviceEventKind[])[DeviceEventKind.MouseMoved, DeviceEventKind.MouseDown, DeviceEventKind.MouseUp])
        {
            DeviceEvents.Add(new(kind) { Position = new(place.X, place.Y) });
            GameLoop.Play(0.05);
        }
    }
}
