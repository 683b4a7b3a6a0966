using System.Globalization;
using System.Linq;
using CsCheck;
using Services.Notifications;

namespace Services.Tests.Notifications;

/// <summary>When notices come. Times are hours of a day, and periods of them are written as "9-11 14-16".</summary>
public sealed class ScheduleTests : ServicesTest
{
    static readonly DateTime _today = new(2030, 6, 3);

    readonly ScheduleSolver _solver = new(DefaultScheduleSettings.CreateDefault());
    readonly List<ScheduledNotification> _plan = [];

    enum Kind
    {
        Low = 1,
        Middle = 2,
        High = 3,
    }

    static TimeSpan Hour(string text) => TimeSpan.FromHours(double.Parse(text, CultureInfo.InvariantCulture));

    static Period ToPeriod(string text) => new(Hour(text.Split('-')[0]), Hour(text.Split('-')[1]));

    static CompositePeriod ToPeriods(string text)
    {
        var all = new CompositePeriod(4);
        foreach (var part in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            all.Merge(ToPeriod(part));
        return all;
    }

    static string ToText(CompositePeriod periods) =>
        string.Join(' ', periods.SubPeriods.Select(static p => string.Create(CultureInfo.InvariantCulture, $"{p.From.TotalHours}-{p.To.TotalHours}")));

    [Theory]
    [InlineData("11-12", '+', "9-11", "9-12")]
    [InlineData("11-12", '+', "13-14", "11-12 13-14")]
    [InlineData("11-12 14-15", '+', "8-9", "8-9 11-12 14-15")]
    [InlineData("9-10 11-12 13-14 16-17", '+', "10-13", "9-14 16-17")]
    [InlineData("11-12", '+', "13-13", "11-12")]
    [InlineData("11-12", '+', "12-10", "11-12")]
    [InlineData("9-21", '-', "10-12", "9-10 12-21")]
    [InlineData("9-12 13-15 17-21", '-', "11-18", "9-11 18-21")]
    [InlineData("9-21", '-', "9-21", "9-9 21-21")]
    [InlineData("9-21", '-', "8-22", "")]
    [InlineData("9-21", '-', "12-10", "9-21")]
    [InlineData("9-11", '&', "11-12", "")]
    [InlineData("9-11 14-16", '&', "10-15", "10-11 14-15")]
    [InlineData("9-11 14-16", '&', "10-15 15.5-20", "10-11 14-15 15.5-16")]
    [InlineData("9-11", '&', "", "")]
    public void Parts_of_a_day_can_be_put_together_and_taken_out(string day, char operation, string other, string expected)
    {
        var periods = ToPeriods(day);
        switch (operation)
        {
            case '+':
                periods.Merge(ToPeriod(other));
                break;
            case '-':
                periods.Subtract(ToPeriod(other));
                break;
            default:
                periods.Intersect(ToPeriods(other));
                break;
        }
        Assert.Equal(expected, ToText(periods));
    }

    /// <summary>Against a day of 24 marks, whatever is done in whichever order.</summary>
    [Fact]
    public void Periods_hold_what_was_put_in_and_not_what_was_taken_out() =>
        Gen.Select(Gen.Bool, Gen.Int[0, 23], Gen.Int[1, 10]).Array[0, 12].Sample(static steps =>
        {
            var (periods, marks) = (new CompositePeriod(2), new bool[40]);
            foreach (var (isIn, from, length) in steps)
            {
                var period = new Period(TimeSpan.FromHours(from), TimeSpan.FromHours(from + length));
                if (isIn)
                    periods.Merge(period);
                else
                    periods.Subtract(period);
                marks.AsSpan(from, length).Fill(isIn);
            }
            for (var hour = 0; hour < marks.Length; hour++)
                Assert.Equal(marks[hour], periods.Contains(TimeSpan.FromHours(hour + 0.5)));
        });

    [Fact]
    public void A_random_time_is_as_often_in_a_piece_as_the_piece_is_long()
    {
        Engine.Random.Seed(1);
        Assert.Equal(TimeSpan.Zero, new CompositePeriod(1).GetRandomTime());
        var periods = ToPeriods("9-10 12-14");
        var times = Enumerable.Range(0, 3000).Select(_ => periods.GetRandomTime()).ToArray();
        Assert.All(times, time => Assert.True(periods.Contains(time)));
        Assert.InRange(times.Count(static time => time.TotalHours < 11), 900, 1100);
    }

    /// <summary>Requests as "High LunchBreak 10" or "Middle Evening 15-20", from midnight of today on.</summary>
    string[] Plan(double now, params string[] requests)
    {
        var slots = DefaultScheduleSettings.CreateDefaultSlots().Select(static slot => new TimeSlot(slot)).ToArray();
        _solver.SolveNonAlloc(_today.AddHours(now), [.. requests.Select(static (request, i) =>
        {
            var parts = request.Split(' ');
            var (from, to) = (parts[2].Split('-')[0], parts[2].Split('-').ElementAtOrDefault(1));
            return NotificationRequest.Create(Enum.Parse<Kind>(parts[0]), _today + Hour(from), to == null ? DateTime.MaxValue : _today + Hour(to), Enum.Parse<DefaultSlotType>(parts[1]), $"{i}", "");
        })], slots, _plan);
        return [.. _plan.Select(static notice => $"{notice.Title} on day {(notice.Time.Date - _today).Days} {Slot(notice.Time.TimeOfDay.TotalHours)}")];

        static string Slot(double hour) => hour switch
        {
            >= 9 and <= 11 => "in the morning",
            >= 14 and <= 16 => "at lunch",
            >= 19 and <= 21 => "in the evening",
            _ => "at another time",
        };
    }

    [Fact]
    public void The_most_important_notice_gets_its_slot_and_others_come_later() =>
        Assert.Equal(["1 on day 0 at lunch", "0 on day 0 in the evening", "2 on day 1 in the morning"],
            Plan(8, "Middle LunchBreak 8.5", "High LunchBreak 10", "Low All 9"));

    [Theory]
    [InlineData(8, "High Morning 8.5", "0 on day 0 at lunch")]                // three hours after the player has gone at the earliest
    [InlineData(19.5, "High Evening 20", "0 on day 1 in the morning")]        // whose slot was taken comes as soon as possible
    [InlineData(8, "High Evening 19-24", "0 on day 0 in the evening")]
    [InlineData(8, "High LunchBreak 40", "0 on day 2 at lunch")]              // 16:00 has only its end in common with lunch
    [InlineData(8, "High Evening 7-12", null)]                                // nobody wants to hear it any more
    [InlineData(8, "High None 12.5", "0 on day 0 at another time")]
    [InlineData(2, "High None 3", "0 on day 0 in the morning")]
    public void A_notice_comes_when_the_player_may_be_told(double now, string request, string? expected)
    {
        // A time between 9 and 21 that is none of the slots is left to chance.
        Engine.Random.Seed(4);
        var plan = Plan(now, request);
        if (expected == null)
            Assert.Empty(plan);
        else if (request.Contains("None 3"))
            Assert.InRange(_plan.Single().Time, _today.AddHours(9), _today.AddHours(21));
        else
            Assert.Equal([expected], plan);
    }

    [Fact]
    public void A_notice_comes_exactly_when_it_is_due_if_that_moment_is_free()
    {
        Plan(8, "High Evening 19.25-24", "Low None 12.5");
        Assert.Equal([_today.AddHours(19.25), _today.AddHours(12.5)], _plan.Select(static notice => notice.Time));
    }

    [Fact]
    public void What_finds_no_place_before_it_is_too_late_is_left_out() =>
        Assert.Equal(["0 on day 0 at another time"], Plan(8, "High None 17.5", "Low Evening 15-20"));

    [Fact]
    public void Equal_notices_come_in_the_order_in_which_they_are_due() =>
        Assert.Equal(["1", "0", "2", "3"], Plan(8, "High All 13", "High All 12", "High All 13", "High All 13").Select(static notice => notice[..1]));

    /// <summary>No plan breaks the player's peace, whatever is asked for.</summary>
    [Fact]
    public void A_plan_leaves_the_player_in_peace()
    {
        var gen = Gen.Select(Gen.Int[1, 3], Gen.Int[0, 4].Select(static i => ((string[])["None", "Morning", "LunchBreak", "Evening", "All"])[i]), Gen.Double[0, 200], Gen.Double[0.1, 60]);
        Gen.Select(Gen.Double[0, 24], gen.Array[0, 12]).Sample((now, wishes) =>
        {
            var requests = Array.ConvertAll(wishes, static wish => string.Create(CultureInfo.InvariantCulture, $"{(Kind)wish.Item1} {wish.Item2} {wish.Item3:F2}-{wish.Item3 + wish.Item4:F2}"));
            Plan(now, requests);
            foreach (var day in _plan.GroupBy(static notice => notice.Time.Date))
            {
                var times = day.Select(static notice => notice.Time).Order().ToArray();
                Assert.True(times.Length <= 2 && (times.Length < 2 || times[1] - times[0] >= TimeSpan.FromHours(3)));
                Assert.All(times, time => Assert.InRange(time.TimeOfDay.TotalHours, 9, 21));
            }
            foreach (var notice in _plan)
            {
                var wish = wishes[int.Parse(notice.Title, CultureInfo.InvariantCulture)];
                Assert.True(notice.Time >= _today.AddHours(now + 3).AddMilliseconds(-1));
                Assert.InRange((notice.Time - _today).TotalHours, wish.Item3 - 0.01, wish.Item3 + wish.Item4 + 0.01);
            }
        }, threads: 1);
    }

    [Theory]
    [InlineData("7:10", "", "9:00")]
    [InlineData("23:30", "", "33:00")]
    [InlineData("15:00", "", "15:00")]
    [InlineData("13:00", "15:00", "18:00")]
    [InlineData("21:30", "20:00", "33:00")]
    public void The_simple_queue_keeps_notices_apart(string desired, string queued, string expected)
    {
        var queue = new NotificationQueue();
        if (queued != "")
            queue.Enqueue(new() { Date = At(queued) });
        Assert.Equal(At(expected), queue.GetNextNotificationTime(At(desired)));

        static DateTime At(string time) => _today.AddHours(int.Parse(time.Split(':')[0], CultureInfo.InvariantCulture)).AddMinutes(int.Parse(time.Split(':')[1], CultureInfo.InvariantCulture));
    }

    [Fact]
    public void The_simple_queue_forgets_what_is_over_and_stays_quiet_afterwards()
    {
        var (queue, cleared) = (new NotificationQueue(), new List<string>());
        var now = Engine.Calendar.Now;
        foreach (var (id, hours) in new[] { ("old", -1), ("a", 4), ("b", 8), ("a2", 12), ("c", 16) })
            queue.Enqueue(new() { Id = id, Type = id[0], Date = now.AddHours(hours) });
        queue.Enqueue(null);
        Assert.False(queue.CanEnqueue());
        Assert.True(queue.IsQueuedAndOutdated('o'));
        Assert.Equal("a", queue.Remove('a', cleared.Add)!.Id);
        Assert.Equal(["old", "a2", "a"], cleared);
        Assert.Equal(now.AddHours(-1), queue.LastFiredNotificationTime);
        Assert.Null(queue.Remove('x', cleared.Add));
        queue.ClearAll(cleared.Add);
        Assert.Equal(["old", "a2", "a", "b", "c"], cleared);
        Assert.Empty(queue.Queue);
    }
}
