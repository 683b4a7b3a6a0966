using System.Linq;
using DevTools;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Ui;
using SVCore;

namespace Game.Tests.Ui;

/// <summary>A player without a mouse is at home in each restaurant.</summary>
public sealed class RoomKeysTests : StartedGameTest
{
    const int LevelsApart = 9;   // new equipment comes every few levels

    static IEnumerable<MoveDirection> Directions => Enum.GetValues<MoveDirection>();

    static IEnumerable<Selectable> Reachable => Selectable.All.Where(static control => EventSystem.Current!.IsReachable(control.SceneObject));

    [Fact]
    public void In_every_room_arrows_lead_where_they_point_and_reach_everything()
    {
        var faults = new List<string>();
        var levels = Window<JSONDatabasesContext>().LevelsJDB;
        for (var restaurant = 1; restaurant <= 6; restaurant++)
            for (var level = 2; level <= levels.GetLevelsInRestaurant(restaurant); level += LevelsApart)
                Walk(new(restaurant, level), faults);
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    [Fact]
    public void A_new_try_begins_at_the_desk_wherever_the_last_one_ended()
    {
        FastForward.ToLevel(new(1, 20));
        WaitFor<LevelState>();
        WaitForPlay();
        Press(Key.Down);
        Press(Key.Right);
        Press(Key.Escape);
        WaitFor<PauseState>();
        Choose(Window<UIPauseContext>(), "Restart");
        WaitFor<CustomDialogState>();
        Choose(Window<UICustomDialogContext>(), "Other");
        WaitFor<BriefingState>();
        Choose(Window<UILevelBriefingContext>(), "Play");
        WaitFor<LevelState>();
        WaitForPlay();
        GameLoop.Play(1);
        Assert.Equal("reception-1", Name(Focus));
    }

    [Fact]
    public void After_windows_that_opened_by_themselves_the_keys_are_at_the_button_that_plays()
    {
        Press(Key.Down);
        FastForward.To(new(1, 30));
        CoreHub.States.Get<MainMenuState>().Restart();
        var closed = 0;
        for (var quiet = 0; quiet < 5; quiet++)
        {
            GameLoop.Play(1);
            if (CoreHub.States.Current is MainMenuState)
                continue;
            GameLoop.Play(1);
            Press(Key.Escape);
            closed++;
            quiet = 0;
        }
        Assert.NotEqual(0, closed);
        Assert.Contains("PlayButton", Focus.SceneObject.Path, StringComparison.Ordinal);
    }

    [Fact]
    public void What_a_lesson_has_asked_for_does_not_keep_the_keys()
    {
        Press(Key.Down);
        GameLoop.Play(1);
        var begin = Focus;
        var kitchen = Reachable.Single(static control => control.Name == "Enhancements").SceneObject;
        using (InputLockFilter.AllowOnly(kitchen))
        {
            GameLoop.Play(1);
            Assert.Equal(kitchen, Focus.SceneObject);
            Press(Key.Up);   // there is no other way for him
        }
        GameLoop.Play(1);
        Assert.Equal(begin, Focus);
    }

    [Fact]
    public void Start_on_a_controller_pauses_a_level_goes_on_with_it_and_does_nothing_elsewhere()
    {
        StartLevel(1, 2);
        WaitForPlay();
        PressStart();
        WaitFor<PauseState>();
        GameLoop.Play(1);
        Choose(Window<UIPauseContext>(), "Restart");
        GameLoop.Play(2);
        var asked = CoreHub.States.Current;
        Assert.IsNotType<PauseState>(asked);
        PressStart();
        Assert.Equal(asked, CoreHub.States.Current);
        Press(Key.Escape);
        WaitFor<PauseState>();
        GameLoop.Play(1);
        PressStart();
        WaitFor<LevelState>();
    }

    static void PressStart()
    {
        DeviceEvents.Add(new(DeviceEventKind.ControllerAdded));
        GameLoop.Play(0.1);
        DeviceEvents.Add(new(DeviceEventKind.ButtonDown) { Button = ControllerButton.Start });
        GameLoop.Play(0.1);
        DeviceEvents.Add(new(DeviceEventKind.ButtonUp) { Button = ControllerButton.Start });
        GameLoop.Play(1);
    }

    static Selectable Focus => EventSystem.Current!.Selected!.Get<Selectable>()!;

    static void Choose(BaseUIContext window, string button)
    {
        GameLoop.Play(1);
        window.GetAllInChildren<Selectable>().First(control => control.Name == button).Select();
        Press(Key.Enter);
    }

    static void Walk(LevelId level, List<string> faults)
    {
        FastForward.BuyEquipment(level);
        FastForward.ToLevel(level);
        WaitFor<LevelState>();
        WaitForPlay();
        GameLoop.Play(20);   // guests wait at the desk, and the keys find them there
        var controls = Reachable.ToArray();
        if (level > new LevelId(1, 2) && controls.Count(static control => control.GetInParents<UIHUDInventoryContext>() != null) != 2)
            faults.Add($"{level}: something lies over the waiter's hands");
        var steps = (from control in controls
                     from direction in Directions
                     let next = control.FindNext(direction)
                     where next != null
                     select (From: control, direction, To: next)).ToArray();
        foreach (var (from, direction, to) in steps)
        {
            var way = to.Transform.ToWorldPoint(Middle(to)) - from.Transform.ToWorldPoint(Middle(from));
            var isSideways = direction is MoveDirection.Left or MoveDirection.Right;
            if (Math.Abs(isSideways ? way.Y : way.X) > Math.Abs(isSideways ? way.X : way.Y) + 1)
                faults.Add($"{level}: {direction} leads from {Name(from)} to {Name(to)}");
        }
        foreach (var start in controls)
            foreach (var missed in controls.Except(Follow(start, steps.ToLookup(static step => step.From, static step => step.To))))
                faults.Add($"{level}: no way from {Name(start)} to {Name(missed)}");
    }

    static List<Selectable> Follow(Selectable start, ILookup<Selectable, Selectable> steps)
    {
        var found = new List<Selectable> { start };
        for (var i = 0; i < found.Count; i++)
            found.AddRange(steps[found[i]].Distinct().Except(found).ToArray());
        return found;
    }

    static Vector3 Middle(Selectable control) => new(((RectTransform)control.Transform).Rect.Center, 0);

    static string Name(Selectable control) => control is EquipmentKey key ? key.Equipment!.Name : control.SceneObject.Path;
}
