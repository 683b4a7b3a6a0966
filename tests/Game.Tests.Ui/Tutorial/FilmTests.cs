using System.Linq;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Models;
using Game.Tutorial;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Tutorial;

public sealed class FilmTests : StartedGameTest
{
    int _completed;

    void Open(CutsceneTypeEnum film)
    {
        CoreHub.States.Open<CutsceneState>(new CutsceneStateData(film, () =>
        {
            _completed++;
            CoreHub.States.SwitchToMainMenu();
        }));
    }

    static CutsceneView? Film => Window<CutsceneContext>().View;

    [Fact]
    public void A_film_ends_by_itself_and_the_game_goes_on()
    {
        Open(CutsceneTypeEnum.CompleteTutorial);
        WaitFor<CutsceneState>();
        var film = Film;
        GameLoop.Play(10);
        WaitFor<MainMenuState>();
        Assert.Equal((1, false, null), (_completed, film.IsAlive(), Film));
        Assert.Empty(Errors);
    }

    [Fact]
    public void One_tap_by_mistake_skips_nothing()
    {
        Open(CutsceneTypeEnum.Intro);
        WaitFor<CutsceneState>();
        var skip = Window<UICutsceneSkipContext>();
        for (var tap = 1; tap <= 3; tap++)
        {
            Assert.Equal(0, _completed);
            skip.FeedSkip();
            GameLoop.Play(0.2);
        }
        Assert.Equal(1, _completed);
        WaitFor<MainMenuState>();
        GameLoop.Play(10);
        Assert.Equal(1, _completed);
    }

    [Fact]
    public void Without_a_film_the_game_goes_on_at_once()
    {
        Open(CutsceneTypeEnum.None);
        GameLoop.Play(3);
        WaitFor<MainMenuState>();
        Assert.Equal(1, _completed);
    }

    /// <summary>The player has just won the level before that one, and comes to the menu.</summary>
    /// <returns>How often a film has begun since then.</returns>
    static Func<int> ComeToMenuBefore(LevelId next)
    {
        var won = Window<JSONDatabasesContext>().LevelsJDB.GetPrevNumber(next);
        var films = 0;
        CoreHub.States.StateChanged += state => films += state is CutsceneState ? 1 : 0;
        Premieres.AreShown = true;
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(won, true);
        OpenMenu();
        WaitFor<CutsceneState>();
        return () => films;
    }

    static void OpenMenu()
    {
        CoreHub.States.SetStateData<MainMenuState>(null);
        CoreHub.States.Get<MainMenuState>().Restart();
    }

    /// <summary>Plays until the menu is there, or a window that has opened over it by itself.</summary>
    static void WaitForMenu()
    {
        PlayUntil(static () => StatesManager.IsSettled && CoreHub.States.Current is not CutsceneState, seconds: 0.1);
        Assert.True(CoreHub.States.HaveStateOnStack<MainMenuState>());
    }

    [Theory]
    [InlineData("1-39", CutsceneTypeEnum.CompleteTutorial, 1)]
    [InlineData("2-1", CutsceneTypeEnum.NightCity, 2)]
    public void A_film_comes_once_before_the_menu_of_its_level(string next, CutsceneTypeEnum type, int restaurant)
    {
        var countFilms = ComeToMenuBefore(LevelId.Parse(next));
        Assert.Equal(type, Window<CutsceneContext>().Config?.CutsceneType);

        WaitForMenu();
        Assert.Equal(restaurant, Window<RestaurantContext>().Number);
        OpenMenu();
        GameLoop.Play(1);
        WaitForMenu();
        Assert.Equal(1, countFilms());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_was_cut_off_in_a_film_comes_straight_to_the_menu()
    {
        var countFilms = ComeToMenuBefore(new(2, 1));
        CoreHub.States.RestartGame();
        GameLoop.Play(1);
        WaitForMenu();
        Assert.Equal(1, countFilms());
    }

    [Fact]
    public void The_lessons_of_the_first_restaurant_are_over_before_their_film()
    {
        Assert.True(Window<DatabasesContext>().CutsceneDB.TryGetConfig(CutsceneTypeEnum.CompleteTutorial, out var film));
        var last = Window<TutorialContext>().Registrations.Select(static lesson => lesson.Descriptor).OfType<LevelTutorialAttribute>()
            .Where(static lesson => lesson.LevelId.Restaurant == 1).Max(static lesson => lesson.LevelId);
        Assert.Equal(last.Next, film.BeforeLevel);
    }

    [Fact]
    public void A_film_waits_for_a_player_who_has_gone_elsewhere()
    {
        Open(CutsceneTypeEnum.NightCity);
        WaitFor<CutsceneState>();
        GameLoop.Play(2);
        App.RaiseFocus(false);
        GameLoop.Play(20);
        Assert.Equal(0, _completed);
        App.RaiseFocus(true);
        GameLoop.Play(10);
        Assert.Equal(1, _completed);
    }

    /// <summary>The player comes in right after it.</summary>
    [Fact]
    public void A_film_shows_no_equipment_that_the_first_day_does_not_have()
    {
        var databases = Window<DatabasesContext>();
        List<string> wrong = [];
        foreach (var film in databases.CutsceneDB.Where(static film => film.BeforeLevel is { Level: 1 }))
        {
            var load = film.LoadAsync();
            PlayUntil(() => load.IsCompleted);
            var copy = load.Result!.Copy();
            var equipment = databases.RestaurantDB.GetRestaurant(film.BeforeLevel.Restaurant)!.EquipmentDB;
            foreach (var placement in copy.GetAllInChildren<BaseViewPlacement>(includeInactive: true))
                if (placement.GetInChildren<AnimatedViewBase>(includeInactive: true) != null && equipment.Get(placement.Code)!.RestaurantLevelLock > 1)
                    wrong.Add($"{film.Id}: {placement.Name}");
            copy.DestroyNow();
            film.Release();
        }
        Assert.True(wrong.Count == 0, string.Join("\n", wrong));
    }

    [Fact]
    public void Of_two_films_the_later_one_stays()
    {
        var context = Window<CutsceneContext>();
        context.LoadAsync(CutsceneTypeEnum.Intro);
        context.LoadAsync(CutsceneTypeEnum.CompleteTutorial);
        context.LoadAsync(CutsceneTypeEnum.None);
        PlayUntil(() => context.WaitForLoadCompletionAsync().IsCompleted);
        GameLoop.Play(0.1);
        Assert.Equal(CutsceneTypeEnum.CompleteTutorial, context.Config?.CutsceneType);
        Assert.Single(Scenes.FindAll<CutsceneView>());
    }
}
