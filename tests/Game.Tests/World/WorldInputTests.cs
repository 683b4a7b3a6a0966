using System.Linq;
using Engine;
using Game.World;

namespace Game.Tests.World;

/// <summary>Two cups stand on a table, one partly behind the other, and the player touches them with the mouse.</summary>
public sealed class WorldInputTests : GameTest
{
    static readonly Vector2 _front = new(-1, 0), _both = new(0, 0), _back = new(1, 0), _table = new(0, 3);

    readonly List<string> _heard = [];
    readonly ZCamera _camera;
    readonly ZCaster _caster;

    public WorldInputTests()
    {
        Screen.SetSize(1000, 1000);
        var view = new SceneObject("Camera");
        view.SetActive(false);
        view.Transform.Position = new(0, 0, -50);
        (_camera, _caster) = (view.Add<ZCamera>(), view.Add<ZCaster>());
        AuthoredField.Find(typeof(ZCamera), "camera")!.Set(_camera, view.Add<Camera>());
        view.SetActive(true);
        _camera.SetZones(new(default, new(5, 5, 1)), new(default, new(10, 10, 1)));
        AddCup("front", new(-0.75f, 0, -1));
        AddCup("back", new(0.75f, 0, 0));
    }

    Cup AddCup(string name, Vector3 place)
    {
        var o = new SceneObject(name);
        o.Transform.Position = place;
        o.Add<BoxCollider>().Size = new(2, 2);
        var cup = o.Add<Cup>();
        cup.Heard = _heard;
        return cup;
    }

    sealed class Cup : Behaviour, IRayBeginReceiver, IRayEndReceiver, IRayClickReceiver
    {
        [NotAuthored] public List<string> Heard = [];
        [NotAuthored] public bool IsBroken;

        public bool CastBegin(int fingerId, float x, float y) => Hear("down", !IsBroken);

        public bool CastEnd(int fingerId, float x, float y) => Hear("up");

        public void CastClick(int fingerId, float x, float y) => Hear("click");

        public void CastCancelClick(int fingerId) => Hear("no click");

        bool Hear(string what, bool isSound = true)
        {
            Heard.Add($"{SceneObject.Name} {what}");
            return isSound ? true : throw new InvalidOperationException("broken");
        }
    }

    // The camera shows 10 units on 1000 pixels.
    static void Tell(DeviceEventKind kind, Vector2 at) => DeviceEvents.Add(new(kind) { Position = at * 100 + new Vector2(500, 500) });

    void Drag(Vector2 from, params Vector2[] way)
    {
        Tell(DeviceEventKind.MouseDown, from);
        GameLoop.Tick(0.02);
        foreach (var at in way)
        {
            Tell(DeviceEventKind.MouseMoved, at);
            GameLoop.Tick(0.02);
        }
        Tell(DeviceEventKind.MouseUp, way[^1]);
        GameLoop.Tick(0.02);
    }

    public static TheoryData<Vector2, Vector2, string> Taps => new()
    {
        { _front, _front, "front down, front up, front click" },
        { _both, _both, "front down, front up, front click" },
        { _back, _back, "back down, back up, back click" },
        { _front, _back, "front down, back up, front no click" },
        { _front, _table, "front down, front no click" },
        { _table, _front, "front up" },
    };

    [Theory, MemberData(nameof(Taps))]
    public void Only_the_nearest_is_touched_and_clicked_where_the_finger_also_went_down(Vector2 down, Vector2 up, string heard)
    {
        Drag(down, up);
        Assert.Equal(heard, string.Join(", ", _heard));
    }

    [Fact]
    public void What_nobody_takes_goes_to_the_nearest_who_cares_for_it()
    {
        foreach (var (name, x) in (ReadOnlySpan<(string, float)>)[("far", 0), ("near", -3)])
        {
            var glass = new SceneObject(name);
            glass.Transform.Position = new(_table.X, _table.Y, x);
            glass.Add<BoxCollider>().Size = new(2, 8);
            glass.Add<Glass>().Heard = _heard;
        }
        Drag(_table, _table);
        Drag(_front, _front);
        Assert.Equal(["near rings", "front down", "front up", "front click"], _heard);
    }

    /// <summary>Lets touches through to what stands behind it.</summary>
    sealed class Glass : Behaviour, IRayUntakenReceiver
    {
        [NotAuthored] public List<string> Heard = [];

        public bool CastUntaken(int fingerId, float x, float y)
        {
            Heard.Add($"{SceneObject.Name} rings");
            return true;
        }
    }

    [Fact]
    public void A_tap_within_one_frame_counts()
    {
        Tell(DeviceEventKind.MouseDown, _front);
        Tell(DeviceEventKind.MouseUp, _front);
        Tell(DeviceEventKind.TouchDown, _back);
        Tell(DeviceEventKind.TouchUp, _back);
        GameLoop.Tick(0.02);
        Assert.Contains("front click", _heard);
        Assert.Contains("back click", _heard);
    }

    [Fact]
    public void Clicks_in_one_slow_frame_count_where_they_were_made()
    {
        foreach (var place in (Vector2[])[_front, _back, _front])
        {
            Tell(DeviceEventKind.MouseDown, place);
            Tell(DeviceEventKind.MouseUp, place);
        }
        Tell(DeviceEventKind.MouseMoved, _table);
        GameLoop.Tick(0.2);
        Assert.Equal(["front click", "back click", "front click"], _heard.Where(static heard => heard.EndsWith("click", StringComparison.Ordinal)));
    }

    [Fact]
    public void Who_fails_is_logged_and_keeps_the_touch_from_those_behind()
    {
        AddCup("broken", new(0, 0, -2)).IsBroken = true;
        Drag(_both, _both);
        Assert.Equal(["broken down", "broken up", "broken click"], _heard);
        Assert.Single(Errors);
    }

    [Fact]
    public void A_drag_takes_the_click_back_and_pulls_the_camera_no_further_than_the_room_goes()
    {
        _caster.DragEnabled = true;
        Drag(_table, _table);
        for (var x = 4; x > -4; x--)
        {
            Tell(DeviceEventKind.MouseMoved, new(x, 0));   // no button is down
            GameLoop.Tick(0.02);
        }
        Assert.Equal(0, _camera.Transform.Position.X);
        Drag(_front, new(-2, 0), new(-4, 0));
        Assert.Equal(["front down", "front up", "front no click"], _heard);
        Assert.Equal(2, _camera.Transform.Position.X, 0.5f);

        var left = _camera.Transform.Position.X;
        GameLoop.Play(1);
        Assert.True(_camera.Transform.Position.X >= left, "it did not stay where it was dragged");

        for (var i = 0; i < 3; i++)
            Drag(new(4, 0), new(0, 0), new(-4, 0));
        GameLoop.Play(2);
        Assert.Equal(5, _camera.Transform.Position.X, 0.01f);
    }
}
