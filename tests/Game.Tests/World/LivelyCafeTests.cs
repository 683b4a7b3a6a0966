using System.Linq;
using Engine;

namespace Game.Tests;

public sealed class LivelyCafeTests : IDisposable
{
    readonly List<string> _problems = [];

    public LivelyCafeTests()
    {
        GameLoop.Reset();
        Log.Written += line =>
        {
            if (line.Kind is LogKind.Error or LogKind.Exception or LogKind.Warning)
                _problems.Add(line.Text);
        };
    }

    public void Dispose() => GameLoop.Reset();

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3)]
    public void An_evening_goes_by_in_which_everybody_is_served_and_goes(int seed)
    {
        Engine.Random.Seed(seed);
        var cafe = Assets.Template("templates/showroom")!.Copy();
        GameLoop.Play(1);
        var first = GuestsIn(cafe);
        Assert.True(first.Length >= 6);

        GameLoop.Play(150, 1.0 / 30);

        Assert.Empty(_problems);
        Assert.All(first, g => Assert.True(g.IsDestroyed, $"{g.Name} never left"));
        Assert.True(GuestsIn(cafe).Length >= 6, "the café has emptied");
        Assert.InRange(int.Parse(cafe.Find("Interface/Coins/Number")!.Get<Text>()!.Content), 500, 5000);
    }

    static SceneObject[] GuestsIn(SceneObject cafe) =>
        [.. cafe.GetAllInChildren<FigureRenderer>().Where(f => f.Data!.FindAnimation("eat-cutlery") != null).Select(f => f.Transform.Parent!.Parent!.SceneObject)];
}
