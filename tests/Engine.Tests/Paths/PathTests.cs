using System.Linq;
using System.Text;

namespace Engine.Tests;

public sealed class PathTests : EngineTest
{
    // a---b---c   e (alone, linked to f)
    //  \     /
    //   --d--      the lower way is longer
    static readonly NavigationGraph _graph = NavigationGraph.Read(Encoding.UTF8.GetBytes("""
        <NavigationGraph>
          <Point name="a" at="0 0 5" links="b d"/><Point name="b" at="2 0 6" links="c"/><Point name="c" at="4 0 7"/>
          <Point name="d" at="2 -3 1" links="c"/>
          <Point name="e" at="20 0" links="f"/><Point name="f" at="22 0"/>
        </NavigationGraph>
        """));

    [Fact]
    public void The_shortest_way_leads_over_the_links_and_has_their_depth()
    {
        var path = _graph.FindPath(new(1, 0.5f, 0), new(4, 1, 0));
        Assert.False(path.HasError);
        Assert.Equal([new(1, 0.5f, 5.5f), new(1, 0, 5.5f), new(2, 0, 6), new(4, 0, 7), new(4, 1, 7)], path.Points);
        Assert.Equal(new(1, 0, 5.5f), _graph.Project(new(1, 3, 0)));
    }

    [Fact]
    public void On_one_link_nobody_makes_a_detour()
    {
        Assert.Equal([new(0.5f, 0, 5.25f), new(1.5f, 0, 5.75f)], _graph.FindPath(new(0.5f, 0, 0), new(1.5f, 0, 0)).Points);
    }

    [Theory]
    [InlineData(20)]   // on the island
    [InlineData(float.NaN)]   // nowhere, as after a division by zero
    public void Where_no_way_leads_the_answer_says_so_and_has_no_points(float x)
    {
        var path = _graph.FindPath(new(x, 0, 0), new(4, 0, 0));
        Assert.True(path.HasError);
        Assert.Empty(path.Points);
    }

    [Fact]
    public void Only_the_latest_request_is_answered_and_never_at_once()
    {
        MainThread.Enter();
        NavigationGraph.Current = _graph;
        var requester = new SceneObject("guest").Add<PathRequester>();
        var answers = new List<NavigationPath>();
        requester.Completed += answers.Add;

        requester.Request(default, new(4, 0, 0));
        requester.Request(default, new(20, 0, 0));
        Assert.Empty(answers);
        GameLoop.Tick(0.02);
        Assert.True(answers.Single().HasError);   // no way leads there

        requester.Request(default, new(4, 0, 0));
        requester.Cancel();
        GameLoop.Tick(0.02);
        Assert.Single(answers);
    }
}
