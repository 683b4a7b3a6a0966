using System.Linq;
using DevTools;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using Game.World;
using SVCore;

namespace Players;

/// <summary>One try of one level, in a game that begins anew for it.</summary>
/// <param name="LostBy">"" when it was won.</param>
/// <param name="Left">Seconds on the clock.</param>
/// <param name="Lasted">Seconds.</param>
/// <param name="Reached">Of what the goal counts.</param>
/// <param name="Goal">How much of it was asked for.</param>
readonly record struct PlayedLevel(string LostBy, double Left, double Lasted, int Coins, int BusiestMinute, int Reached, int Goal)
{
    const double Frame = 0.08;   // seconds: four steps of the model
    const double Endless = 3600;

    public bool IsWon => LostBy == "";

    public static PlayedLevel Play(LevelId level, Habits habits, int seed, bool withLessons, bool withClock)
    {
        Start(seed);
        FastForward.BuyEquipment(CoreHub.ContextManager.Get<DatabasesContext>().RestaurantDB.GetRestaurant(level)!, level.Level - 1 - habits.LevelsLate);
        FastForward.To(level);
        CoreHub.ContextManager.Get<GameSessionContext>().StopSession();
        if (withLessons)
        {
            CoreHub.ContextManager.Get<TutorialContext>().Teach();
            new SceneObject("Pupil").Add<LessonPlayer>();
        }
        CoreHub.States.SetStateData<LevelState>(new LevelState.StartData(level));
        CoreHub.States.Switch<LevelState>(addToStack: true);
        var context = CoreHub.ContextManager.Get<GameSessionContext>();
        PlayUntil(() => context.State == SessionState.Play || CoreHub.ContextManager.Get<UILevelIntroMessageContext>().IsActivated);
        if (!withLessons)
            CoreHub.ContextManager.Get<UILevelIntroMessageContext>().Skip();
        PlayUntil(() => context.State == SessionState.Play);

        var person = new SceneObject("Person").Add<Person>();
        var session = context.Session!;
        if (!withClock)
            session.AddBonusTime(Endless);
        person.Begin(session, habits, seed);
        PlayedLevel? played = null;
        context.Events.OnPreLevelCompleted.AddListener(end => { played ??= See(session, person, end.IsSuccess); });
        PlayUntil(() => played != null);
        return played!.Value;
    }

    public static LevelId[] FindLevels()
    {
        Start(seed: 0);
        return [.. CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB.DB.Select(static level => level.Number)];
    }

    static PlayedLevel See(GameSession session, Person person, bool isWon)
    {
        var broken = Array.Find(session.Targets.Constraints, static rule => rule.IsFailed());
        var lostBy = isWon ? "" : broken != null ? "rule" : session.RemainingTime <= 0 ? "clock" : "goal";
        return new(lostBy, session.RemainingTime, CoreHub.TimeTools.ModelTime, session.OperationController.Earned.Total, person.BusiestMinute,
            session.Targets.Target?.CurrentValue ?? 0, session.Targets.Target?.TargetValue ?? 0);
    }

    static void Start(int seed)
    {
        GameLoop.Reset();
        Preferences.Reload();
        Engine.Random.Seed(seed);
        Varnholt.Tools.RandomTools.Seed(seed);
        GameProgram.StartWithoutLessons();
        PlayUntil(static () => StatesManager.GameStarted && !CoreHub.States.IsBusy && !CoreHub.LoadingScreen.IsActive);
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
