using Engine;
using Game.Background;

namespace Game.Tests.Startup;

/// <summary>Everything that a restaurant needs, asked for long before the player is there.</summary>
public sealed class RemoteDependenciesTests : StartedGameTest
{
    readonly List<string> _heard = [];

    static RemoteDependenciesContext Dependencies => Window<RemoteDependenciesContext>();

    [Fact]
    public void A_game_that_has_everything_is_ready_at_once()
    {
        Ask("far", 6);
        GameLoop.Play(0.1);
        Assert.Equal(["far 1", "far is there"], _heard);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_request_that_fails_makes_room_for_the_next_and_whoever_has_left_hears_nothing()
    {
        var common = Dependencies.CommonDependencies;
        Dependencies.CommonDependencies = ["worlds/nowhere"];
        Ask("first", 3, () => Dependencies.CommonDependencies = common).Dispose();
        Ask("nearer", 1);
        Ask("farther", 5);
        Ask("nobody", 6).Dispose();
        Ask("far", 4, () => Dependencies.CommonDependencies = common);
        GameLoop.Play(0.1);
        Assert.Equal(["nearer fails", "farther fails", "far fails"], _heard);
        Assert.Contains(Errors, static error => error.Contains("worlds/nowhere"));
        _heard.Clear();
        Ask("last", 3);
        GameLoop.Play(0.1);
        Assert.Equal(["last 1", "last is there"], _heard);
    }

    IDisposable Ask(string name, int restaurant, Action? onError = null)
    {
        MainThread.Enter();   // the test runner has brought its own context along
        return Dependencies.EnqueueDependenciesLoad(restaurant,
            progress => _heard.Add($"{name} {progress.Progress}"),
            () =>
            {
                _heard.Add($"{name} fails");
                onError?.Invoke();
            },
            () => _heard.Add($"{name} is there"));
    }
}
