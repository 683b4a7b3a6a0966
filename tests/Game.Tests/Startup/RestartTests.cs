using System.IO;
using System.Linq;
using System.Runtime.CompilerServices;
using Engine;
using Game.Startup;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Startup;

public sealed class RestartTests : GameTest, IDisposable
{
    readonly string _formerFolder = DataFolders.Player;

    public RestartTests()
    {
        DataFolders.Player = Directory.CreateTempSubdirectory().FullName;
        Preferences.Reload();
        GameProgram.Start();
        // The configuration is read on another thread, which frames without a screen do not wait for.
        while (CoreHub.States?.Current is null or StartState)
            GameLoop.Play(0.1);
        GameLoop.Play(1);
    }

    [Fact]
    public void The_game_starts_without_a_word_of_complaint()
    {
        Assert.IsType<ShowroomState>(CoreHub.States.Current);
        Assert.Equal(0, CoreHub.ShutterController.Phase);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Started_ten_times_from_inside_itself_it_leaves_nothing_behind()
    {
        var first = Standing();
        var cafes = new List<WeakReference>();
        for (var i = 0; i < 10; i++)
        {
            cafes.Add(Cafe());
            CoreHub.ContextManager.Get<UIShowroomContext>().Restart();
            GameLoop.Play(0.6);
            CoreHub.ContextManager.Get<UIMessageBoxContext>().AcceptButtonClickHandler();
            GameLoop.Play(2);
            Assert.IsType<ShowroomState>(CoreHub.States.Current);
        }
        Assert.Equal(first, Standing());
        Assert.Empty(Errors);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        // The last ones may still be on somebody's lips; what is subscribed for good would hold them all.
        Assert.InRange(cafes.Count(c => c.IsAlive), 0, 1);
    }

    /// <summary>Whatever the player opens over the café, and however he leaves it, the guests wait and then go on.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void The_cafe_stands_still_behind_a_window(bool settings, bool isHasty)
    {
        var cafe = CoreHub.ContextManager.Get<UIShowroomContext>();
        if (settings)
            cafe.OpenSettings();
        else
            cafe.Restart();
        if (!isHasty)
            GameLoop.Play(1);
        Assert.Equal(isHasty ? 1 : 0, Time.Scale);
        if (settings)
            CoreHub.ContextManager.Get<UIShowroomSettingsContext>().Close();
        else
            CoreHub.ContextManager.Get<UIMessageBoxContext>().TryGoBack();
        GameLoop.Play(1);
        Assert.Equal(1, Time.Scale);
    }

    public void Dispose()
    {
        GameLoop.Reset();
        Directory.Delete(DataFolders.Player, true);
        DataFolders.Player = _formerFolder;
        Preferences.Reload();
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference Cafe() => new(Scenes.Find<LivelyCafe>());

    /// <summary>All objects that outlive the café, and all roots.</summary>
    static string Standing() => string.Join("\n", CoreHub.Core.GetAllInChildren<Transform>(includeInactive: true).Concat(Scenes.Roots.Select(r => r.Transform))
        .Select(t => t.SceneObject.Path).Order());
}
