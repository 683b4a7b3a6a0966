/*
 * Pins down the order in which scene objects and their behaviours wake, start, update, switch off
 * and die, even when a hook changes the scene halfway through. Small nested behaviours either
 * write the hooks they receive to a shared static list or run a delegate planted by the test. A
 * test builds a tree, switches or destroys part of it and compares what was recorded with what it
 * expects. One test swaps the planted delegates for seeded random acts and counts updates instead.
 * The rest cover copies, hooks that throw, scene changes and the geometry of transforms and
 * rectangles.
 */
using System.Linq;

namespace Engine.Tests;

public class LifeTests : EngineTest
{
    static readonly List<string> _calls = [];

    class Teller : Behaviour
    {
        protected internal override void OnWake() => Tell("wake");
        protected internal override void OnEnable() => Tell("enable");
        protected internal override void OnStart() => Tell("start");
        protected internal override void OnUpdate() => Tell("update");
        protected internal override void OnDisable() => Tell("disable");
        protected internal override void OnDestroy() => Tell("destroy");

        void Tell(string what) => _calls.Add($"{Name} {what}");
    }

    /// <summary>
    /// xUnit builds a new instance of the class for each test, so this empties the static list
    /// every time. Without it the calls of an earlier test would turn up in the next comparison.
    /// </summary>
    public LifeTests() => _calls.Clear();

    [Fact]
    public void Hooks_run_inside_the_call_that_activates_parents_first()
    {
        var parent = new SceneObject("parent");
        // Switched off before anything is added, so neither the parent's behaviour nor the one on
        // the child wakes while the tree is built. The hooks then have a single cause, the call
        // that switches the parent on, and need no tick.
        parent.SetActive(false);
        parent.Add<Teller>();
        new SceneObject("child", parent.Transform).Add<Teller>();
        Assert.Empty(_calls);

        parent.SetActive(true);

        Assert.Equal(["parent wake", "parent enable", "child wake", "child enable"], _calls);
    }

    [Fact]
    public void An_object_starts_before_its_first_update_and_ends_in_order()
    {
        var o = new SceneObject("o");
        o.Add<Teller>();
        GameLoop.Tick(0.01);
        o.Destroy();
        // Destroy leaves the object alive until the next tick, and that tick still updates it
        // before it disables and destroys it. This is why two ticks give two updates in the list.
        Assert.True(o.IsAlive());
        GameLoop.Tick(0.01);

        Assert.False(o.IsAlive());
        Assert.Equal(["o wake", "o enable", "o start", "o update", "o update", "o disable", "o destroy"], _calls);
    }

    [Fact]
    public void An_effect_goes_when_its_time_in_the_game_is_over()
    {
        MainThread.Enter();
        var effect = new SceneObject("sparks");
        effect.DestroyAfter(0.05);
        // The delay counts game time. With the scale at 0 a whole second of play uses up nothing
        // of the 0.05 seconds; at scale 1 the 0.1 seconds played below are enough.
        Time.Scale = 0;
        GameLoop.Play(1, 0.1);
        Assert.True(effect.IsAlive());
        Time.Scale = 1;
        GameLoop.Play(0.1, 0.02);
        Assert.False(effect.IsAlive());
    }

    [Fact]
    public void An_inactive_copy_of_a_template_runs_nothing_until_it_is_activated()
    {
        var template = new SceneObject("t", false, inScene: false);
        template.Create(typeof(Teller));

        var copy = template.Copy(null, active: false);
        GameLoop.Tick(0.01);
        Assert.Empty(_calls);
        Assert.True(template.IsTemplate);

        // The copy keeps the template's name, hence "t" in the calls. No tick follows, so start
        // and update are missing from the list.
        copy.SetActive(true);
        Assert.Equal(["t wake", "t enable"], _calls);
    }

    class Finder : Behaviour
    {
        public int Found;

        protected internal override void OnWake() => Found = GetAllInChildren<Teller>().Count;
    }

    [Fact]
    public void Who_wakes_finds_those_below_it_already_active()
    {
        var root = new SceneObject("root");
        root.SetActive(false);
        var finder = root.Add<Finder>();
        new SceneObject("a", root.Transform).Add<Teller>();
        // Being the second child, this is the one GetChild(1) returns on the next line, so "inner"
        // ends up below an object that stays switched off.
        new SceneObject("off", root.Transform).SetActive(false);
        new SceneObject("inner", root.Transform.GetChild(1)).Add<Teller>();

        root.SetActive(true);

        // The finder wakes before its children do, yet already counts "a", so the tree must be
        // marked active before the first hook runs. "inner" is not counted, because "off" keeps it
        // inactive.
        Assert.Equal(1, finder.Found);
        Assert.Equal(["a wake", "a enable"], _calls);
    }

    class Leaver : Behaviour
    {
        public Action<Leaver> Leave = _ => { };

        protected internal override void OnWake() => Leave(this);
    }

    /// <summary>
    /// Each entry changes the parent's list of children, or the behaviour itself, while the
    /// activation is still walking through them. Moving to the front shifts the positions, and the
    /// destroyed or detached object leaves a gap, so a plain walk by index could skip or repeat a
    /// sibling.
    /// </summary>
    public static readonly TheoryData<Action<Behaviour>> WaysToLeave = new(
        b => b.SceneObject.DestroyNow(),
        b => b.DestroyNow(),
        b => b.Transform.MoveToFront(),
        b => b.Transform.SetParent(null));

    [Theory]
    [MemberData(nameof(WaysToLeave))]
    public void Who_leaves_while_it_wakes_keeps_nobody_from_waking(Action<Behaviour> leave)
    {
        var root = new SceneObject("root");
        root.SetActive(false);
        var leaver = new SceneObject("leaver", root.Transform);
        leaver.Add<Leaver>().Leave = leave;
        new SceneObject("a", root.Transform).Add<Teller>();
        new SceneObject("b", root.Transform).Add<Teller>();

        root.SetActive(true);

        Assert.Equal(["a wake", "a enable", "b wake", "b enable"], _calls);
    }

    [Fact]
    public void Who_is_given_to_another_parent_before_its_turn_to_wake_wakes_there()
    {
        var (root, awake) = (new SceneObject("root"), new SceneObject("awake"));
        root.SetActive(false);
        var giver = new SceneObject("giver", root.Transform).Add<Leaver>();
        var given = new SceneObject("given", root.Transform);
        given.Add<Teller>();
        // Runs while the root is still waking its children, before "given" has had its turn. The
        // new parent is already active, so "given" must wake exactly once: not a second time from
        // the root's walk, and not zero times for having left it.
        giver.Leave = _ => given.Transform.SetParent(awake.Transform);

        root.SetActive(true);

        Assert.Equal(["given wake", "given enable"], _calls);
    }

    class Ender : Behaviour
    {
        public Action WhenOff = () => { }, WhenGone = () => { };

        protected internal override void OnDisable() => WhenOff();

        protected internal override void OnDestroy() => WhenGone();
    }

    [Theory]
    [InlineData(true, "taken disable, taken destroy")]
    [InlineData(false, "taken disable")]
    public void Who_is_taken_away_before_its_turn_to_be_switched_off_stops_too(bool isDestroyed, string calls)
    {
        var (root, off) = (new SceneObject("root"), new SceneObject("off"));
        off.SetActive(false);
        // Must be created before "taken": children are switched off in order, and the taker's
        // OnDisable has to run while "taken" is still waiting for its own turn.
        var taker = new SceneObject("taker", root.Transform).Add<Ender>();
        var taken = new SceneObject("taken", root.Transform);
        taken.Add<Teller>();
        // Destroying gives disable and then destroy. Moving below the inactive "off" gives disable
        // only, since the object lives on there.
        taker.WhenOff = isDestroyed ? taken.DestroyNow : () => taken.Transform.SetParent(off.Transform);
        _calls.Clear();

        root.SetActive(false);
        // The tick would reveal a behaviour that was still being updated although it had been
        // taken away, as "taken update" would then join the list.
        GameLoop.Tick(0.01);

        Assert.Equal(calls, string.Join(", ", _calls));
    }

    [Fact]
    public void Who_is_destroyed_may_destroy_others_and_itself_again()
    {
        var root = new SceneObject("root");
        var others = new SceneObject[] { new("a", root.Transform), new("b", root.Transform) };
        foreach (var other in others)
            other.Add<Teller>();
        var last = new SceneObject("last", root.Transform).Add<Ender>();
        // The last child's OnDestroy destroys itself and both siblings a second time, in the
        // middle of the root's own destruction. The expected list holds each hook once, so the
        // repeated calls must do nothing. It also shows that the whole tree is disabled before
        // anything in it is destroyed.
        last.WhenGone = () => Array.ForEach([last.SceneObject, .. others], static o => o.DestroyNow());
        _calls.Clear();

        root.DestroyNow();

        Assert.Equal(["a disable", "b disable", "a destroy", "b destroy"], _calls);
        Assert.False(root.IsAlive());
    }

    [Fact]
    public void Who_is_being_destroyed_does_not_wake_again()
    {
        var o = new SceneObject("o");
        var ender = o.Add<Ender>();
        // Switching the object off and on from inside OnDestroy would normally enable its
        // behaviours again; one that is already being destroyed must stay off.
        ender.WhenGone = () =>
        {
            o.SetActive(false);
            o.SetActive(true);
        };
        ender.DestroyNow();
        Assert.False(ender.IsActiveAndEnabled);
    }

    class Parent : Behaviour
    {
        public Action WhenChildrenChange = () => { };

        protected internal override void OnChildrenChanged() => WhenChildrenChange();
    }

    [Fact]
    public void Who_is_sent_elsewhere_while_it_moves_has_one_place()
    {
        var (from, to, last) = (new SceneObject("from"), new SceneObject("to").Transform, new SceneObject("last").Transform);
        var child = new SceneObject("child", from.Transform).Transform;
        // Fires inside the SetParent call below, when "from" loses its child, so one move is
        // nested in another. The inner move wins: the child ends under "last", and "to" must not
        // keep a stale entry for it.
        from.Add<Parent>().WhenChildrenChange = () => child.SetParent(last);

        child.SetParent(to);

        Assert.Equal((last, 0, 1), (child.Parent, to.ChildCount, last.ChildCount));
    }

    /// <summary>Whenever it is told something, it may do anything to anybody.</summary>
    class Meddler : Behaviour
    {
        public int Updates;

        /// <summary>
        /// Static, because the hooks of all the meddlers draw from one source of chance and spend
        /// one common budget of acts.
        /// </summary>
        public static (System.Random Chance, int Acts, SceneObject[] Objects) World;

        protected internal override void OnWake() => Meddle();
        protected internal override void OnEnable() => Meddle();
        protected internal override void OnUpdate() => Updates++;
        protected internal override void OnDisable() => Meddle();
        protected internal override void OnDestroy() => Meddle();

        public static void Meddle()
        {
            var (o, other) = (Any(), Any());
            // An act can fire hooks that call this method again, so the budget is what ends the
            // recursion. A destroyed object returns before the count drops and costs nothing.
            if (o.IsDestroyed || World.Acts-- <= 0)
                return;
            var meddler = o.Get<Meddler>();
            switch (World.Chance.Next(6))
            {
                // The guard keeps an object from being hung below its own descendant, which would
                // close a loop in the tree. When this guard or that of case 3 fails, the draw
                // falls to the default, as 4 and 5 do, and switches the object on or off.
                case 0 when !other.IsDestroyed && !other.Transform.IsBelow(o.Transform):
                    o.Transform.SetParent(other.Transform);
                    break;
                case 1:
                    o.DestroyNow();
                    break;
                case 2:
                    meddler?.DestroyNow();
                    break;
                case 3 when meddler != null:
                    meddler.Enabled = !meddler.Enabled;
                    break;
                default:
                    o.SetActive(!o.ActiveSelf);
                    break;
            }
        }

        static SceneObject Any() => World.Objects[World.Chance.Next(World.Objects.Length)];
    }

    [Fact]
    public void Whatever_hooks_do_those_run_that_are_switched_on_and_no_others()
    {
        for (var seed = 0; seed < 3000; seed++)
        {
            GameLoop.Reset();
            var objects = new SceneObject[5];
            for (var i = 0; i < objects.Length; i++)
            {
                // Builds a binary tree: objects 1 and 2 hang below 0, and 3 and 4 below 1, since
                // (3 - 1) / 2 and (4 - 1) / 2 both give 1.
                objects[i] = new($"{i}", i == 0 ? null : objects[(i - 1) / 2].Transform);
                objects[i].Add<Meddler>();
                objects[i].Add<Meddler>();
            }
            // Collected before the acts of this seed, so meddlers destroyed later stay in the list
            // and are checked for getting no more updates.
            var all = objects[0].GetAllInChildren<Meddler>();
            for (var act = 0; act < 5; act++)
            {
                Meddler.World = (new(seed + act), 3, objects);
                Meddler.Meddle();
                // With no acts left, a hook that runs during the update cannot change the scene,
                // and the expectation worked out on the next line stays valid.
                Meddler.World.Acts = 0;
                // One more update is expected for a meddler that is alive, enabled and on an
                // active object, and an unchanged count for any other.
                var expected = all.ConvertAll(m => m.Updates + (!m.IsDestroyed && m.Enabled && m.SceneObject.IsActive ? 1 : 0));
                Behaviours.Update();
                Assert.True(expected.SequenceEqual(all.Select(m => m.Updates)), $"with chance {seed}");
            }
        }
    }

    class Link : Behaviour
    {
        public Transform? Target;
        public List<Component?> Many = [];
        public AnimationCurve Curve = new();
        [Authored] int _secret;
        public int Secret { get => _secret; set => _secret = value; }
        public int Woken;

        /// <summary>
        /// Records what the reference looked like at the moment of waking. The original wakes with
        /// no target and gets -1.
        /// </summary>
        protected internal override void OnWake() => Woken = Target == null ? -1 : Target.SceneObject.Name.Length;
    }

    [Fact]
    public void References_inside_a_copy_point_into_the_copy()
    {
        var outside = new SceneObject("outside");
        var root = new SceneObject("root");
        var link = root.Add<Link>();
        var inner = new SceneObject("inner", root.Transform);
        link.Target = inner.Transform;
        link.Many = [outside.Transform, inner.Transform, null];
        link.Curve.AddKey(new(1, 2));
        link.Secret = 7;

        var copy = root.Copy().Get<Link>()!;

        Assert.Same(copy.Transform.GetChild(0), copy.Target);
        Assert.Equal([outside.Transform, copy.Target, null], copy.Many);
        Assert.NotSame(link.Curve, copy.Curve);
        Assert.Equal(2, copy.Curve.Evaluate(5));
        Assert.Equal(7, copy.Secret);
        // "inner" has five letters, so the copy's target was already in place when its OnWake ran.
        // The original's value is still -1 and cannot be the source of the 5.
        Assert.Equal(5, copy.Woken);
    }

    class Thrower : Behaviour
    {
        protected internal override void OnUpdate() => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void A_component_that_throws_does_not_stop_the_frame()
    {
        new SceneObject("bad").Add<Thrower>();
        new SceneObject("good").Add<Teller>();
        GameLoop.Tick(0.01);
        Assert.Contains("good update", _calls);
        Assert.Single(Errors);
    }

    [Fact]
    public void A_fault_in_every_frame_does_not_flood_the_log_file()
    {
        var written = new List<string>();
        Log.Sink = line => written.Add(line.Text);
        try
        {
            var bad = new SceneObject("bad").Add<Thrower>();
            // Of these 250 faults only the 1st, 10th and 100th reach the sink, the later two with
            // their count. After 100 frames without a fault the next one is written in plain form
            // again, as if it were new.
            for (var i = 0; i < 250; i++)
                GameLoop.Tick(0.01);
            bad.Enabled = false;
            for (var i = 0; i < 100; i++)
                GameLoop.Tick(0.01);
            bad.Enabled = true;
            GameLoop.Tick(0.01);
        }
        finally
        {
            // The sink is static, so it is taken back even when a tick throws; otherwise later
            // tests would go on writing to this list.
            Log.Sink = null;
        }
        const string fault = "InvalidOperationException: broken";
        Assert.Equal([fault, $"{fault} (10 times by now)", $"{fault} (100 times by now)", fault], written);
    }

    [Fact]
    public void Kept_objects_survive_a_change_of_scene()
    {
        var kept = new SceneObject("kept");
        kept.KeepAcrossScenes();
        var other = new SceneObject("other");
        Scenes.Load("Next");
        Assert.True(kept.IsAlive());
        Assert.False(other.IsAlive());
        Assert.Equal("Next", Scenes.ActiveName);
    }

    [Fact]
    public void A_new_parent_can_keep_the_place_in_the_world()
    {
        var parent = new SceneObject("p").Transform;
        parent.LocalPosition = new(10, 0, 0);
        parent.LocalScale = new(-2, 2, 1);
        parent.LocalAngles = new(0, 0, 90);
        var child = new SceneObject("c").Transform;
        child.Position = new(1, 2, 3);

        child.SetParent(parent, keepWorldPlace: true);
        Assert.True(Vector3.Distance(new(1, 2, 3), child.Position) < 1e-4f);
        // The child keeps its world scale of 1 below a parent scaled by -2, so its local scale
        // becomes 1 / -2 = -0.5.
        Assert.Equal(-0.5f, child.LocalScale.X, 4);

        child.SetParent(null, keepWorldPlace: true);
        Assert.True(Vector3.Distance(new(1, 2, 3), child.Position) < 1e-4f);
    }

    [Fact]
    public void Who_leaves_a_mirrored_parent_looks_as_before()
    {
        var parent = new SceneObject("p").Transform;
        (parent.LocalScale, parent.LocalAngles) = (new(-1, 1, 1), new(0, 0, 20));
        var child = new SceneObject("c", parent).Transform;
        (child.LocalPosition, child.LocalAngles) = (new(2, 1, 0), new(0, 0, 30));
        // A point off the child's centre, with unequal coordinates, also moves when rotation or
        // mirroring is lost; comparing the position alone would miss that.
        var before = child.ToWorldPoint(new(1, 3, 0));

        child.SetParent(null, keepWorldPlace: true);

        Assert.True(Vector3.Distance(before, child.ToWorldPoint(new(1, 3, 0))) < 1e-4f);
    }

    /// <summary>
    /// A half turn about Y equals half turns about X and Z together, and 300 degrees equals -60, so
    /// the way back must choose the form that was put in.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 30)]
    [InlineData(0, 180, 0)]
    [InlineData(20, 40, 300)]
    public void Angles_survive_the_way_through_a_rotation(float x, float y, float z)
    {
        var back = Angles.Of(Angles.ToRotation(new(x, y, z)));
        Assert.True(Vector3.Distance(new(x, y, z), back) < 0.01f, $"{back}");
    }

    [Fact]
    public void A_rectangle_follows_its_anchors()
    {
        var area = (RectTransform)new SceneObject("area", null, typeof(RectTransform)).Transform;
        area.SizeDelta = new(400, 200);
        var inner = (RectTransform)new SceneObject("inner", area, typeof(RectTransform)).Transform;
        inner.Fill(10);
        Assert.Equal(new Vector2(380, 180), inner.Rect.Size);

        area.SizeDelta = new(500, 200);
        Assert.Equal(new Vector2(480, 180), inner.Rect.Size);

        (inner.AnchorMin, inner.AnchorMax, inner.Pivot) = (Vector2.One, Vector2.One, Vector2.One);
        inner.SizeDelta = new(50, 20);
        inner.AnchoredPosition = new(-5, -5);
        // The area is 500 by 200 around the origin, so its upper right corner is (250, 100), and
        // the offset of -5 on both axes gives (245, 95).
        Assert.Equal(new Vector3(245, 95, 0), inner.Position);
        // With the pivot at the upper right the lower left lies a full size away: -5 - 50 = -55
        // and -5 - 20 = -25. Setting OffsetMax next leaves this corner alone, so the size grows to
        // 55 by 25.
        Assert.Equal(new Vector2(-55, -25), inner.OffsetMin);
        inner.OffsetMax = Vector2.Zero;
        Assert.Equal(new Vector2(55, 25), inner.Rect.Size);
    }

    [Fact]
    public void A_rectangle_shifts_when_it_hangs_by_another_point_of_itself()
    {
        var area = (RectTransform)new SceneObject("area", null, typeof(RectTransform)).Transform;
        var inner = (RectTransform)new SceneObject("inner", area, typeof(RectTransform)).Transform;
        Span<Vector3> corners = new Vector3[4];
        // Moves the pivot from the middle up to 0.8 of the height within 0.1 seconds. The position
        // stays at 0, so the rectangle, 100 high by default, slides down until its lower edge is
        // at -80.
        Tween.Float(() => area.Pivot.Y, y => area.Pivot = new(0.5f, y), 0.8f, 0.1f);
        GameLoop.Play(0.2);
        area.GetWorldCorners(corners);
        Assert.Equal((0, -80), (area.Position.Y, MathF.Round(corners[0].Y)));
        // The child must follow although only its parent's pivot changed.
        inner.GetWorldCorners(corners);
        Assert.Equal(-80, MathF.Round(corners[0].Y));
    }
}
