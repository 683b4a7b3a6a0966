using Engine;
using Game.Tutorial;
using Game.Ui;
using SVCore;

namespace Game.Tests.Tutorial;

public sealed class FilmTests : StartedGameTest
{
    int _completed;

    void Open(CutsceneTypeEnum film)
    {
        CoreHub.States.SetStateData<CutsceneState>(new CutsceneStateData(film, () =>
        {
            _completed++;
            CoreHub.States.SwitchToMainMenu();
        }));
        CoreHub.States.Switch<CutsceneState>(addToStack: true);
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

    [Fact]
    public void Of_two_films_the_later_one_stays()
    {
        var context = Window<CutsceneContext>();
        context.LoadAsync(CutsceneTypeEnum.Intro);
        context.LoadAsync(CutsceneTypeEnum.CompleteTutorial);
        context.LoadAsync(CutsceneTypeEnum.None);
        Assert.True(SpinUntil(() => context.WaitForLoadCompletionAsync().IsCompleted));
        GameLoop.Play(0.1);
        Assert.Equal(CutsceneTypeEnum.CompleteTutorial, context.Config?.CutsceneType);
        Assert.Single(Scenes.FindAll<CutsceneView>());
    }

    static bool SpinUntil(Func<bool> isSo)
    {
        for (var i = 0; i < 200 && !isSo(); i++)
        {
            GameLoop.Play(0.05);
            System.Threading.Thread.Sleep(1);   // files are read beside the frames
        }
        return isSo();
    }
}
