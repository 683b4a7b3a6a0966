/*
 * Tests how a kind of hint hands out its pooled objects: reuse of free ones, what gives way when
 * none is left, and how handlers may spawn, destroy or end hints in the middle of such a change. A
 * spawn may complete an older hint, which runs that hint's handlers before the spawn returns, so
 * many tests nest one call inside another on purpose. The rule behind them is that whoever spawns
 * gets a hint that is in view and not shared with another user. The last tests cover shared roots,
 * fallback kinds, show times, clean-up and the conversion of places.
 */
using System.Linq;
using Engine;
using SVCore;

namespace Framework.Tests.Hints;

public class HintPoolTests : HintTest
{
    [Fact]
    public void A_free_hint_is_used_again()
    {
        var notes = Notes(count: 1);
        var first = notes.Spawn(1)!;
        Assert.True(Manager.IsAnyActive);
        first.ForceComplete();
        Assert.False(Manager.IsAnyActive);
        Assert.Same(first, notes.Spawn(1));
    }

    [Fact]
    public void A_hint_that_is_used_again_belongs_to_its_new_user_alone()
    {
        // A pool of one forces both guests onto the same object. Handlers left over from Ada would
        // show as "AdaAdaBen" and, in Ben's first frame, as a third move.
        var bubbles = Manager.Register<ThinkBubble>(new() { Template = Template<ThinkBubble>(), PoolCount = 1, PoolReleaseCount = 0, Mode = FloatingAnimateModes.Custom });
        var (clicked, moved) = ("", 0);
        foreach (var guest in (string[])["Ada", "Ben"])
        {
            var bubble = bubbles.Spawn(0)!;
            bubble.OnClick += () => clicked += guest;
            PlayFrames(1);
            bubble.ProcessClick();
            // The comparison is false each time; it is there to count calls. It is assigned only
            // if the callback is empty, so the first user's must be gone by then.
            bubble.OnCustomMove ??= _ => moved++ < 0;
            PlayFrames(1);
            bubble.ForceComplete();
        }
        Assert.Equal(("AdaBen", 2), (clicked, moved));
    }

    [Fact]
    public void When_all_are_in_use_the_oldest_begins_to_go_and_a_spare_one_is_shown()
    {
        var notes = Notes(count: 2, spare: 1, components: typeof(CanvasGroup));
        // The third spawn exceeds the count of 2: the oldest starts to fade and the spare object
        // is shown in the meantime.
        Note first = notes.Spawn(0)!, second = notes.Spawn(0)!, third = notes.Spawn(0)!;
        Assert.True(first is { IsReleased: true, IsCompleted: false });
        Assert.False(second.IsReleased);
        // Nothing is spare any more: who was leaving is gone at once, and the next one begins to leave.
        Assert.Same(first, notes.Spawn(0));
        // The first is no longer released because the same object has just begun a new life.
        Assert.Equal((false, true, false), (first.IsReleased, second.IsReleased, third.IsReleased));
    }

    [Fact]
    public void Without_spare_ones_the_oldest_is_taken_away_unless_the_kind_may_grow()
    {
        var few = Notes(count: 2);
        var oldest = few.Spawn(0)!;
        var completed = 0;
        oldest.OnComplete += _ => completed++;
        few.Spawn(0);
        Assert.Same(oldest, few.Spawn(0));
        // The previous use was completed, so its handler ran once, but the object itself is
        // already in use again and thus not completed.
        Assert.Equal((1, false), (completed, oldest.IsCompleted));
        var many = Notes(count: 1, grows: true);
        Assert.Equal(5, Enumerable.Range(0, 5).Select(_ => many.Spawn(0)).Distinct().Count());
    }

    [Fact]
    public void A_hint_asked_for_while_the_last_one_goes_stays_in_view()
    {
        var notes = Notes(count: 1);
        // The second spawn completes the first hint, whose handler spawns as well, so two requests
        // meet over a pool of one. The outer caller must still get a hint that is shown.
        notes.Spawn(0)!.OnComplete += _ => notes.Spawn(0);
        Note again = notes.Spawn(0)!;
        Assert.True(again is { IsCompleted: false, SceneObject.IsActive: true });
    }

    [Fact]
    public void Whoever_answers_a_hint_with_another_one_gets_one_of_his_own()
    {
        var notes = Notes(count: 2, spare: 2, components: typeof(CanvasGroup));
        Note first = notes.Spawn(0)!, answer = null!;
        notes.Spawn(0);
        // The handler runs inside the outer spawn, before that has picked its hint. Both calls
        // must end with different hints, and neither may be on its way out.
        first.OnReleasing += _ => answer = notes.Spawn(0)!;
        var next = notes.Spawn(0)!;
        Assert.NotSame(next, answer);
        Assert.False(next.IsReleased || answer.IsReleased);

        var many = Notes(count: 1, grows: true);
        many.Spawn(0)!.OnComplete += _ => answer = many.Spawn(0)!;
        // Ending a kind must not catch a hint that a handler spawns while the others are being
        // ended.
        many.KillAll();
        Assert.False(answer.IsCompleted);

        var single = Notes(count: 1, components: typeof(CanvasGroup));
        first = single.Spawn(0)!;
        first.OnReleasing += _ => answer = single.Spawn(0)!;
        // Once the handler has run, the rest of Release must leave alone the hint that was handed
        // out in it.
        first.Release();
        Assert.False(answer.IsReleased);
    }

    /// <summary>Hints that must be seen ask for a place again whenever they lose it.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(1, 1)]
    [InlineData(2, 2)]
    public void Hints_that_come_back_whenever_they_have_to_go_leave_room_for_others(int count, int spare)
    {
        var notes = Notes(count, spare, components: typeof(CanvasGroup));
        var shown = new List<Note>();
        void Show(FloatingHint? gone)
        {
            // Spawning may complete other hints and so call Show again before it returns. The old
            // entry is removed just before the new one is added, because the same object can come
            // back. On the first calls gone is null and nothing is removed.
            var note = notes.Spawn(0)!;
            note.OnComplete += Show;
            shown.Remove((Note)gone!);
            shown.Add(note);
        }
        Show(null);
        Show(null);
        shown.Add(notes.Spawn(0)!);
        // Even a pool of one without spares must end with three separate hints in view, so
        // replacements cannot go on displacing each other.
        Assert.Equal(3, shown.Distinct().Count());
        Assert.All(shown, static note => Assert.False(note.IsCompleted));
    }

    [Fact]
    public void A_hint_that_was_destroyed_with_its_place_is_replaced()
    {
        var notes = Notes(count: 1);
        var guest = new SceneObject("Guest");
        notes.Spawn(0)!.AttachTo(guest.Transform);
        // The hint goes down with its parent, so the pool holds a destroyed object and has to
        // supply a working one.
        guest.DestroyNow();
        Assert.True(notes.Spawn(0)!.SceneObject.IsActive);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_hint_that_follows_another_no_longer_depends_on_the_place_of_that()
    {
        var notes = Notes(count: 1);
        var guest = new SceneObject("Guest");
        Note first = notes.Spawn(0)!, next = null!;
        first.AttachTo(guest.Transform);
        first.OnComplete += _ => next = notes.Spawn(0)!;
        // Handlers run in the order of subscription: the hint is spawned again first and its
        // former parent destroyed afterwards. The new use must no longer hang below that parent.
        first.OnComplete += _ => guest.DestroyNow();
        first.ForceComplete();
        Assert.True(next.SceneObject.IsActive);

        guest = new("Guest");
        next.AttachTo(guest.Transform);
        // Here the parent is destroyed while a spawn is completing the hint, so the spawn must not
        // hand out an object that has just been destroyed.
        next.OnComplete += _ => guest.DestroyNow();
        Assert.True(notes.Spawn(0)!.SceneObject.IsActive);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Kinds_of_one_order_share_a_root_that_fills_the_canvas()
    {
        Note a = Notes().Spawn(0)!, b = Notes().Spawn(0)!;
        Assert.Equal("[-10] UIFloatingHint", a.Transform.Parent!.Name);
        Assert.Same(a.Transform.Parent, b.Transform.Parent);
        Assert.Equal(new Vector2(1920, 1080), ((RectTransform)a.Transform.Parent).Rect.Size);
        // Kinds registered without a key are numbered: the second is "Auto_2", and there is no
        // third.
        Assert.NotNull(Manager.Get<Note>("Auto_2"));
        Assert.Null(Manager.Get<Note>("Auto_3"));
    }

    [Fact]
    public void Missing_kinds_are_spoken_for_by_the_default_one()
    {
        Manager.Register(new() { KeyType = "default", Template = Template<Note>() });
        var hint = (Note)Manager.AddWorld("Oh", new(0, 2.5f, 0), "nobody")!;
        Assert.Equal("!!!Oh", hint.Said);
        // The centre is at 960, 540 and 2.5 units up add 2.5 * 108 = 270.
        Assert.Equal(new Vector2(960, 810), new Vector2(hint.Transform.Position.X, hint.Transform.Position.Y));
        // A key can be registered once; a second kind under it is refused with an exception.
        // Asking for a hint without a place below gives null instead.
        Assert.Throws<ArgumentException>(() => Manager.Register(new() { KeyType = "default", Template = Template<Note>() }));
        Assert.Null(Manager.Add("Oh", null, "default"));
    }

    [Theory]
    [InlineData("Oh!", 1)]
    [InlineData("twenty characters...", 4)]
    public void Long_texts_stay_longer(string text, float seconds)
    {
        Manager.Register(new() { KeyType = "default", Template = Template<Note>() });
        Assert.Equal(seconds, Manager.AddScreen(text, default, "default")!.ShowTime, 0.001f);
    }

    [Fact]
    public void Sweeping_spares_hints_that_are_to_be_kept_but_ending_their_kind_does_not()
    {
        var notes = Notes();
        Note kept = notes.Spawn(0)!, other = notes.Spawn(0)!;
        kept.SetKeepAlive();
        Manager.KillAll();
        Assert.Equal((false, true), (kept.IsCompleted, other.IsCompleted));
        notes.KillAll();
        Assert.True(kept.IsCompleted);
    }

    [Fact]
    public void Hints_of_a_kind_that_ends_fade_first_and_what_follows_them_still_happens()
    {
        var notes = Notes(count: 1, spare: 1, components: typeof(CanvasGroup));
        var paid = 0;
        // With a count of 1 the second spawn sends the first on its way, so one hint is already
        // fading and one is fully shown when the kind ends.
        Note leaving = notes.Spawn(0)!, shown = notes.Spawn(0)!;
        leaving.OnComplete += _ => paid++;
        shown.OnComplete += _ => paid++;
        notes.Dispose();
        // After 0.1 seconds the fade is still running and the object must exist. Ten frames later
        // both are destroyed and both handlers have run. Disposing a second time does nothing.
        PlayFrames(6);
        Assert.False(shown.IsDestroyed);
        PlayFrames(10);
        Assert.Equal((2, true, true), (paid, leaving.IsDestroyed, shown.IsDestroyed));
        notes.Dispose();
        Assert.Empty(Errors);
    }

    [Fact]
    public void Places_of_the_world_and_of_the_interface_lead_to_each_other()
    {
        World.Transform.Position = new(3, 0, 0);
        // Moving the world object to x = 3 puts that x at the screen centre, 960. Five units up
        // reach the upper edge: 540 + 5 * 108 = 1080.
        Assert.Equal(new(960, 1080, 0), Manager.WorldToScreen(new(3, 5, 0)));
        Assert.Equal(new(3, 5, 0), Manager.ScreenToWorld(new(960, 1080, 0)));
        var icon = Place<Image>(new(0, 0, 10, 10)).Transform;
        Assert.Equal(icon.Position, Manager.TransformToScreen(icon));
        // The icon is at the left edge, 960 pixels from the centre, which is 960 / 108 = 80 / 9
        // units left of x = 3.
        Assert.Equal(3 - 80 / 9f, Manager.TransformToWorld(icon).X, 0.001f);
    }
}
