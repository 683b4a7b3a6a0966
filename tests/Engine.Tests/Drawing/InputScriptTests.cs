using System.IO;
using System.Linq;

namespace Engine.Tests.Drawing;

public class InputScriptTests : EngineTest
{
    static InputScript Read(string text)
    {
        var file = Path.GetTempFileName();
        try
        {
            File.WriteAllText(file, text);
            return InputScript.Read(file);
        }
        finally
        {
            File.Delete(file);
        }
    }

    [Fact]
    public void Acts_happen_at_their_time_in_pixels_from_the_top_left()
    {
        Screen.SetSize(1280, 720);
        var happened = new List<(double Time, DeviceEventKind Kind, Vector2 At)>();
        void Listen()
        {
            foreach (var e in DeviceEvents.Take())
                happened.Add((Time.UnscaledNow, e.Kind, e.Position));
        }
        GameLoop.Steps = GameLoop.Steps with { Children = [new(typeof(InputScriptTests), Listen), .. GameLoop.Steps.Children] };
        Read("""
            # out of order on purpose
            0.5 drag 0 720 100 720 0.1
            0.2 click 10 20
            """).Start();
        GameLoop.Play(1);
        Assert.Equal((DeviceEventKind.MouseMoved, new Vector2(10, 700)), (happened[0].Kind, happened[0].At));
        Assert.Equal(0.2, happened[0].Time, 0.02);
        Assert.Equal([DeviceEventKind.MouseDown, DeviceEventKind.MouseUp], [happened[1].Kind, happened[2].Kind]);
        Assert.Equal((DeviceEventKind.MouseUp, new Vector2(100, 0)), (happened[^1].Kind, happened[^1].At));
        Assert.InRange(happened.Count, 10, 14);   // the way of the drag has stops
    }

    [Fact]
    public void Acts_of_the_same_time_happen_as_written()
    {
        const string word = "abcdefghijklmnopqrstuvwxyz";
        var typed = "";
        void Listen()
        {
            foreach (var e in DeviceEvents.Take())
                typed += e.Text;
        }
        GameLoop.Steps = GameLoop.Steps with { Children = [new(typeof(InputScriptTests), Listen), .. GameLoop.Steps.Children] };
        Read(string.Join('\n', word.Select(letter => $"0.1 type {letter}"))).Start();
        GameLoop.Play(0.2);
        Assert.Equal(word, typed);
    }

    [Theory]
    [InlineData("soon click 1 2")]
    [InlineData("1")]
    [InlineData("1 click 5")]
    [InlineData("1 dance")]
    [InlineData("1 key Anykey")]
    public void A_wrong_line_is_named(string line)
    {
        var error = Assert.Throws<FormatException>(() => Read($"0 move 1 1\n{line}"));
        Assert.Contains($"(2): \"{line}\"", error.Message);
    }
}
