/*
 * Tests the way of a notice through two layers: NotificationSlotScheduler, which turns wishes into
 * a plan, and DesktopNotificationPlatform, which shows what is due. Board stands in for the
 * platform and Desktop for the notifier, and both record what they are told. A scheduler gathers
 * wishes for a moment and then hands the platform a whole new plan, beginning with CancelAll. Time
 * is the game's own: PlayHours lets frames pass, while moving Calendar.Start lets the clock jump
 * without any, like a computer that sleeps.
 */
using System.IO;
using System.Linq;
using System.Threading;
using Engine;
using Services.Notifications;

namespace Services.Tests.Notifications;

/// <summary>From the wish to tell something to the desktop that shows it. The clock begins at nine in the morning.</summary>
public sealed class NoticesTests : ServicesTest
{
    readonly Board _board = new();

    enum Kind
    {
        Parcel = 1,
        Event = 2,
    }

    /// <summary>
    /// Follows the game's clock, so it means the next day once a test has played past midnight.
    /// </summary>
    static DateTime Today => Calendar.Now.Date;

    /// <summary>Remembers what it was told, in the order in which it happened.</summary>
    sealed class Board : INotificationPlatform
    {
        public readonly List<string> Told = [];

        public bool IsSupported { get; init; } = true;

        public bool IsBroken { get; set; }

        /// <summary>
        /// Holds the current plan only, since CancelAll empties it. Its length serves as the id of
        /// the latest notice, so ids begin at 1 again with each plan.
        /// </summary>
        public List<DateTime> Planned { get; } = [];

        public void Initialize() => Told.Add("begin");

        public ExtendedPermissionStatus GetPermissionStatus() => ExtendedPermissionStatus.Granted;

        public Task<ExtendedPermissionStatus> RequestPermissionsAsync(CancellationToken token) => Task.FromResult(GetPermissionStatus());

        public int Schedule(string title, string text, DateTime time)
        {
            Told.Add(title);
            Planned.Add(time);
            // Title and time are noted before the throw, so a failed attempt leaves a trace until
            // the next CancelAll.
            return IsBroken ? throw new InvalidOperationException("The board has fallen down.") : Planned.Count;
        }

        public void Cancel(int id) { }

        public void CancelAll()
        {
            Told.Add("clear");
            Planned.Clear();
        }

        public void CancelDelivered(int id) { }

        public void CancelAllDelivered() => Told.Add("take back");
    }

    /// <summary>
    /// The id of a notice is its place in Shown, counted from one. Closing blanks the entry instead
    /// of removing it, so that the other ids stay right.
    /// </summary>
    sealed class Desktop : IDesktopNotifier
    {
        public readonly List<string> Shown = [];

        public bool IsBroken { get; init; }

        public bool IsAvailable => !IsBroken;

        public Task<uint> ShowAsync(string title, string text)
        {
            Shown.Add(title);
            // The failure comes through the task, as from a real call, and not as an exception at
            // the call itself.
            return IsBroken ? Task.FromException<uint>(new IOException("no such service")) : Task.FromResult((uint)Shown.Count);
        }

        public Task CloseAsync(uint id)
        {
            Shown[(int)id - 1] = "";
            return Task.CompletedTask;
        }

        public void Dispose() { }
    }

    static NotificationSlotScheduler Start(INotificationPlatform platform, ScheduleSettings settings = default)
    {
        var scheduler = new NotificationSlotScheduler(platform, settings);
        scheduler.Initialize();
        return scheduler;
    }

    /// <summary>
    /// The hour counts from midnight, so 12.5 is half past twelve. Wishes are parcels unless told
    /// otherwise, and a later wish of the same kind replaces the earlier one.
    /// </summary>
    static NotificationRequest At(double hour, string title = "parcel", Kind kind = Kind.Parcel) => NotificationRequest.Create(kind, Today.AddHours(hour), title, "");

    /// <summary>What happens beside the frames.</summary>
    static void WaitFor(Func<bool> isThere) => Play(Wait.Until(isThere));

    static void PlayHours(double hours) => GameLoop.Play(hours * 3600, 30);

    [Fact]
    public void Many_wishes_at_once_make_one_plan()
    {
        var scheduler = Start(_board);
        Assert.Equal(["begin", "clear", "take back"], _board.Told);   // whatever an earlier run has left
        GameLoop.Play(5);
        Assert.Equal(3, _board.Told.Count);
        scheduler.Schedule(At(13));
        scheduler.Schedule(At(14));
        scheduler.Schedule(At(18, "event", Kind.Event));
        // The plan is made about a second after the wishes: not yet after 0.9 seconds, but by 1.1.
        GameLoop.Play(0.9);
        Assert.Equal(3, _board.Told.Count);
        GameLoop.Play(0.2);
        // One plan for three wishes: the parcel at 14 has replaced the one at 13, and the event is
        // told first although it was wished for last.
        Assert.Equal(["clear", "event", "parcel"], _board.Told[3..]);
        Assert.Equal([Today.AddHours(18), Today.AddHours(14)], _board.Planned);
        scheduler.CancelOfType(Kind.Event);
        scheduler.Schedule(At(8));   // that is over, and so is the one that it replaces
        GameLoop.Play(1.1);
        // The event was cancelled and the parcel at 8 lies in the past, so the new plan is empty.
        Assert.Empty(_board.Planned);
        scheduler.Schedule(At(15));
        // Losing the focus makes the plan immediately, without the usual second of gathering.
        App.RaiseFocus(false);   // the player leaves at once
        Assert.Single(_board.Planned);
    }

    /// <summary>Who plays needs no notice. Who has left hears it when it is due, and not before three hours have passed.</summary>
    [Fact]
    public void Notices_wait_for_the_player_to_leave()
    {
        var scheduler = Start(_board);
        scheduler.Schedule(At(13));
        scheduler.Schedule(NotificationRequest.Create(Kind.Event, Today.AddHours(12.5), Today.AddHours(40), DefaultSlotType.LunchBreak, "event", ""));
        PlayHours(2.5);
        // It is 11:30 now, so nothing may be planned before 14:30, although the wishes are for
        // 13:00 and 12:30. The minute allows for a plan made slightly earlier.
        Assert.All(_board.Planned, static time => Assert.True(time >= Calendar.Now.AddHours(3).AddMinutes(-1)));
        App.RaiseFocus(false);
        var plan = _board.Planned.ToArray();
        PlayHours(2);   // both are due now
        // At 13:30 the plan is still the one made on leaving; passing time alone does not move it.
        Assert.Equal(plan, _board.Planned);
        App.RaiseFocus(true);
        PlayHours(0.1);
        // After the return neither of the two wishes is planned anew.
        Assert.Empty(_board.Planned);
    }

    /// <summary>Not even when a less important notice comes first, or when the computer has slept for a day.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void Who_sits_at_the_game_hears_nothing(int hoursAsleep)
    {
        var desktop = new Desktop();
        using var scheduler = Start(new DesktopNotificationPlatform(desktop));
        // Without permission nothing would be shown anyway, and the empty list at the end would
        // prove nothing.
        Play(scheduler.RequestPermissionsAsync(default));
        scheduler.Schedule(At(12.5));
        scheduler.Schedule(At(19, "event", Kind.Event));
        GameLoop.Play(2);
        // The clock jumps while no frame is played. With 0 hours the twelve that follow run from
        // nine to 21:00 and pass the times of both notices.
        Calendar.Start += TimeSpan.FromHours(hoursAsleep);
        PlayHours(12);
        Assert.Empty(desktop.Shown);
    }

    [Fact]
    public void A_plan_that_fails_is_made_again()
    {
        var scheduler = Start(_board);
        _board.IsBroken = true;
        scheduler.Schedule(At(15));
        GameLoop.Play(10);
        // One error within ten seconds, so a failing plan does not fill the log.
        Assert.Contains("The board has fallen down.", Assert.Single(Errors));
        _board.IsBroken = false;
        GameLoop.Play(60);
        // Only one entry, because the new attempt clears what the failed one had noted.
        Assert.Equal([Today.AddHours(15)], _board.Planned);
    }

    [Fact]
    public void Where_nothing_can_be_shown_nothing_is_planned()
    {
        var board = new Board { IsSupported = false };
        Start(board).Schedule(At(15));
        GameLoop.Play(2);
        // Not even Initialize may reach a platform that supports nothing.
        Assert.Empty(board.Told);
    }

    /// <summary>Notices for lunch come at the time at which the player likes to play then, also on days on which he has come earlier.</summary>
    [Theory]
    [InlineData(14 * 60 + 20, 14 * 60 + 5)]
    [InlineData(14 * 60 + 5, 14 * 60)]
    [InlineData(15 * 60 + 50, 15 * 60 + 30)]
    public void Lunch_is_when_the_player_has_it(int begun, int firstMinute)
    {
        // The clock begins at nine, so this leads to the minute at which the player starts, for
        // example 5.33 hours to 14:20. Starting a scheduler and disposing it leaves that time
        // behind as a habit.
        PlayHours(begun / 60.0 - 9);
        Start(_board).Dispose();
        // Leads to ten o'clock on the next day, 19.67 hours after 14:20. This earlier start must
        // not shift the time for lunch.
        PlayHours(24 + 10 - begun / 60.0);
        var scheduler = Start(_board);
        // The moment may fall anywhere in a half hour, so it is tried repeatedly. The window opens
        // 15 minutes before the habit: 14:20 gives 14:05. It opens no earlier than 14:00, which
        // 14:05 gives instead of 13:50, and no later than 15:30, which 15:50 gives instead of
        // 15:35.
        for (var i = 0; i < 20; i++)
        {
            scheduler.Schedule(NotificationRequest.Create(Kind.Parcel, Today.AddHours(11), DefaultSlotType.LunchBreak, "", ""));
            GameLoop.Play(1.1);
            Assert.InRange(_board.Planned.Single().TimeOfDay.TotalMinutes, firstMinute, firstMinute + 30);
        }
    }

    [Fact]
    public void A_desktop_shows_what_is_due_to_those_who_have_agreed()
    {
        var desktop = new Desktop();
        using var platform = new DesktopNotificationPlatform(desktop);
        platform.Initialize();
        // Due at 9:30, before the player has agreed, and therefore not shown, nor made up for
        // after the agreement.
        platform.Schedule("unasked", "", Today.AddHours(9.5));
        PlayHours(1);
        Assert.Equal(ExtendedPermissionStatus.NotAsked, platform.GetPermissionStatus());
        Assert.Equal(ExtendedPermissionStatus.Granted, Play(platform.RequestPermissionsAsync(default)));
        platform.Schedule("later", "", Today.AddHours(12));
        platform.Cancel(platform.Schedule("never", "", Today.AddHours(11)));
        var parcel = platform.Schedule("parcel", "at the door", Today.AddHours(11));
        Assert.Empty(desktop.Shown);
        // From 10:00 to 11:06, past the parcel at 11 but not the notice at 12.
        PlayHours(1.1);
        Assert.Equal(["parcel"], desktop.Shown);
        DiskWriter.Finish(TimeSpan.FromSeconds(30));
        // The file lists the notices shown before those planned, and neither the cancelled one nor
        // the unasked one. Line ends are made equal so that the comparison holds on every system.
        Assert.Equal($"shown    {Today:yyyy-MM-dd} 11:00  parcel - at the door\nplanned  {Today:yyyy-MM-dd} 12:00  later - \n", File.ReadAllText(DesktopNotificationPlatform.File).ReplaceLineEndings("\n"));
        platform.CancelDelivered(parcel);
        WaitFor(() => desktop.Shown[0] == "");
        // From about 11:06 to 16:06, so the notice for 12:00 is hours late and is dropped. The one
        // entry left in Shown is the parcel, blanked by then.
        Calendar.Start += TimeSpan.FromHours(5);   // the computer sleeps
        PlayHours(0.1);
        Assert.Single(desktop.Shown);
    }

    /// <summary>Not even those who have agreed on another desktop.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Where_nothing_can_ring_nobody_is_asked(bool hasBus)
    {
        using var platform = new DesktopNotificationPlatform(hasBus ? new Desktop { IsBroken = true } : null);
        Play(platform.RequestPermissionsAsync(default));
        // A missing notifier and one that is not available count alike: asking ends in a lasting
        // refusal.
        Assert.Equal(ExtendedPermissionStatus.DeniedPermanently, platform.GetPermissionStatus());
    }

    [Fact]
    public void A_desktop_without_notices_is_mentioned_once_and_harms_nothing()
    {
        using var platform = new DesktopNotificationPlatform(new Desktop { IsBroken = true });
        platform.Initialize();
        Play(platform.RequestPermissionsAsync(default));
        platform.Schedule("a", "", Today.AddHours(9.1));
        platform.Schedule("b", "", Today.AddHours(9.2));
        // Both notices, at 9:06 and 9:12, come due and fail in this hour, yet only one warning may
        // appear.
        PlayHours(1);
        WaitFor(() => Warnings().Any());
        Assert.Contains("no such service", Assert.Single(Warnings()));
        Assert.Empty(Errors);

        // Works on a copy, as the log may grow beside the frames while it is searched.
        IEnumerable<string> Warnings() => Logged.ToArray().Where(static line => line.Kind == LogKind.Warning).Select(static line => line.Text);
    }

    [Fact]
    public void Developers_see_at_once_what_comes_in_days()
    {
        var platform = new DebuggablePlatform(_board) { IsFastDeliveryEnabled = true };
        platform.Schedule("parcel", "", Today.AddDays(1).AddHours(19));
        // A notice for tomorrow evening comes within a fraction of a second.
        Assert.InRange((_board.Planned.Single() - Calendar.Now).TotalSeconds, 0.05, 0.2);
        // The true time is put in front of the title, here 19:00 on a twelve-hour clock.
        Assert.StartsWith("[From 06/04 07:00", _board.Told.Single());
        platform.IsFastDeliveryEnabled = false;
        platform.Schedule("parcel", "", Today.AddHours(19));
        // With fast delivery off, the time goes through to the platform unchanged.
        Assert.Equal(Today.AddHours(19), _board.Planned[^1]);
    }
}
