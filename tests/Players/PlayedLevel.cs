using System.Linq;
using DevTools;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using SVCore;

namespace Players;

/// <summary>How one try of a level went, in a game that begins anew for it.</summary>
/// <param name="LostBy">"" when it was won.</param>
/// <param name="Left">Seconds that were left on the clock.</param>
/// <param name="Lasted">Seconds that the level lasted.</param>
/// <param name="Coins">What the victory is paid with.</param>
/// <param name="Reached">How much was reached of what the goal counts.</param>
/// <param name="Goal">How much of it was asked for.</param>
/// <param name="Served">Guests who have stayed until they paid.</param>
/// <param name="Marks">Seconds after which one was reached of what the goal counts, then two, three and so on.</param>
readonly record struct PlayedLevel(string LostBy, double Left, double Lasted, int Coins, int BusiestMinute, int Reached, int Goal,
    int Served, int Guests, int Likes, int Smiles, int Bucks, IReadOnlyList<double> Marks, Pressure Pressure)
{
    /// <summary>
    /// Seconds. In frames twice as long the player loses a fifth of a second with each tap: a click takes three of them, and so does much
    /// that people in the room do. Half as long ones measure the same.
    /// </summary>
    const double Frame = 1 / 30.0;
    const double Endless = 3600;

    public bool IsWon => LostBy == "";

    /// <summary>The share of the level after which so much was reached; 1 when it never was.</summary>
    public double MomentOf(int goal) => goal <= Marks.Count && goal > 0 ? Marks[goal - 1] / Lasted : 1;

    public static PlayedLevel Play(LevelId level, Habits habits, int seed, bool withLessons, bool withClock, Help help = Help.None)
    {
        Start(seed);
        FastForward.BuyEquipment(level with { Level = level.Level - habits.LevelsLate }, habits.CoinsALevel);
        FastForward.To(level);
        if (CoreHub.Models.Get<CandyEventModel>().IsUnlocked(level))
            CoreHub.ContextManager.Get<StorageContext>().Get<PlayerSaveData>().WinStreak.Value = habits.Streak;
        CoreHub.ContextManager.Get<GameSessionContext>().StopSession();
        var player = new SceneObject("Player");
        if (withLessons)
        {
            CoreHub.ContextManager.Get<TutorialContext>().Teach();
            player.Add<LessonPlayer>();
        }
        BoostTypeEnum[] boosts = help.HasFlag(Help.Boost) ? [FindBoost(level)] : [];
        CoreHub.States.Open<LevelState>(new LevelState.StartData(level) { Boosts = boosts });
        var context = CoreHub.ContextManager.Get<GameSessionContext>();
        PlayUntil(() => context.State == SessionState.Play || CoreHub.ContextManager.Get<UILevelIntroMessageContext>().IsActivated);
        if (!withLessons)
            CoreHub.ContextManager.Get<UILevelIntroMessageContext>().Skip();
        PlayUntil(() => context.State == SessionState.Play);

        var person = player.Add<Person>();
        var session = context.Session!;
        var gauge = player.Add<Gauge>();
        gauge.Begin(session);
        if (Cover.IsWanted)
            player.Add<Cover>().Begin(session, level.Restaurant);
        if (!withClock)
            session.AddBonusTime(Endless);
        person.Begin(session, habits, seed);
        if (Tapper.IsWanted)
        {
            player.Add<Tapper>().Begin(session, person, seed);
            player.Add<Words>().Begin(session);
        }
        var withSecondChance = help.HasFlag(Help.SecondChance);
        if (withSecondChance)
            player.Add<Insistence>();
        PlayedLevel? played = null;
        LevelResultState.LevelResult? result = null;
        using var announced = context.Events.OnPreLevelCompleted.AddListener(
            end => { played = See(session, person, gauge, end.IsSuccess); });
        using var completed = context.Events.OnLevelCompleted.AddListener(end => { result = end; });
        PlayUntil(() => result != null || (played is { IsWon: false } && !withSecondChance));
        player.Destroy();
        return played!.Value with { Coins = result is { IsCompleted: true } ? result.Earnings.SoftRewards.Total : 0 };
    }

    /// <summary>The strongest boost for likes and smiles that the player can take along.</summary>
    static BoostTypeEnum FindBoost(LevelId level) =>
        CoreHub.ContextManager.Get<BoostsContext>().IsOpenIn(level, BoostTypeEnum.IncreasePatience)
            ? BoostTypeEnum.IncreasePatience
            : BoostTypeEnum.IncreaseVelocity;

    public static LevelId[] FindLevels()
    {
        Start(seed: 0);
        return [.. CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB.DB.Select(static level => level.Number)];
    }

    static PlayedLevel See(GameSession session, Person person, Gauge gauge, bool isWon)
    {
        var broken = Array.Find(session.Targets.Constraints, static rule => rule.IsFailed());
        var lostBy = isWon ? "" : broken != null ? "rule" : session.RemainingTime <= 0 ? "clock" : "goal";
        var (target, stats) = (session.Targets.Target, session.Targets.DetailedStats.Value);
        return new(
            lostBy,
            Left: session.RemainingTime,
            Lasted: CoreHub.TimeTools.ModelTime,
            Coins: 0,
            BusiestMinute: person.BusiestMinute,
            Reached: target?.CurrentValue ?? 0,
            Goal: target?.TargetValue ?? 0,
            Served: stats.ServedClients,
            Guests: stats.SpawnedClients,
            Likes: stats.Likes,
            Smiles: stats.Smiles,
            Bucks: session.OperationController.Earned.Total,
            Marks: gauge.Marks,
            Pressure: gauge.Read(person.Taps));
    }

    /// <summary>A new player's game. The program begins only once: to begin the game anew in it is five times faster.</summary>
    static void Start(int seed)
    {
        Engine.Random.Seed(seed);
        Varnholt.Tools.RandomTools.Seed(seed);
        if (StatesManager.GameStarted)
        {
            CoreHub.ContextManager.Get<StorageContext>().ResetToDefaults();
            CoreHub.Models.Get<TutorialModel>().Disabled.Value = true;
            CoreHub.States.RestartGame();
        }
        else
            GameProgram.StartWithoutLessons();
        PlayUntil(static () => StatesManager.IsSettled);
    }

    static void PlayUntil(Func<bool> isSo)
    {
        for (var seconds = 0; !isSo(); seconds++)
        {
            if (seconds > 900)
                throw new TimeoutException("The level never came to its end.");
            for (var time = 0.0; time < 1 && !isSo(); time += Frame)
                GameLoop.Tick(Frame);
        }
    }
}
