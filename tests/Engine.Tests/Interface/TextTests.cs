using System.Linq;

namespace Engine.Tests.Interface;

public class TextTests : InterfaceTest
{
    Text Write(string content, float width = 1000, float height = 400)
    {
        var text = Place<Text>(new(0, 0, width, height));
        (text.FontSize, text.Alignment, text.Content) = (40, Alignment.UpperLeft, content);
        return text;
    }

    static string[] Lines(Text text)
    {
        var lines = new SortedDictionary<int, string>(Comparer<int>.Create((a, b) => b - a));
        foreach (var c in text.Characters)
        {
            if (!c.IsVisible)
                continue;
            var y = (int)MathF.Round(text.Vertices[c.Vertex].Y);
            lines[y] = lines.GetValueOrDefault(y, "") + c.Character;
        }
        return [.. lines.Values];
    }

    [Theory]
    [InlineData("one two three", 1000, "onetwothree")]
    [InlineData("one two three", 200, "onetwo/three")]
    [InlineData("one two three", 120, "one/two/three")]
    [InlineData("one two three four", 320, "onetwo/threefour")]   // "four" is not left over
    [InlineData("one\ntwo", 1000, "one/two")]
    [InlineData("well-known", 170, "well-/known")]
    [InlineData("WWWWWWWW", 130, "WWW/WWW/WW")]         // a word that fits no line is cut
    [InlineData("a <color=#FF0000>b</color> <b>c</b>", 1000, "abc")]
    [InlineData("1 <2 and 3> 2 <nothing>", 1000, "1<2and3>2<nothing>")]
    public void Text_breaks_between_words_and_hides_its_marks(string content, float width, string lines) =>
        Assert.Equal(lines.Split('/'), Lines(Write(content, width)));

    [Fact]
    public void Marks_of_size_and_their_ends_nest()
    {
        var text = Write("a<size=200%>b<size=10>c</size>d</size>e");
        var heights = text.Characters.Select(c => (int)MathF.Round(text.Vertices[c.Vertex + 1].Y - text.Vertices[c.Vertex].Y)).ToArray();
        Assert.Equal([40, 80, 10, 80, 40], heights);
    }

    [Fact]
    public void Text_shrinks_until_it_fits()
    {
        var text = Write("A sentence that needs some room", 200, 60);
        text.Fits = true;
        Assert.InRange(text.UsedSize, text.SmallestSize, 30);
        var size = text.UsedSize;
        text.FontSize = size;
        Assert.True(text.GetPreferredSize(200).Y <= 60.01f);
        text.Area.SizeDelta = new(2000, 60);
        text.FontSize = 40;
        Assert.Equal(40, text.UsedSize);
    }

    [Theory]
    [InlineData("WWWWWWWW", 270, "WWWWWWWW")]
    [InlineData("WWWWWWWW", 130, "WWW/WWW/WW")]   // it would become too small
    public void Text_that_fits_shrinks_a_little_before_it_cuts_a_word(string content, float width, string lines)
    {
        var text = Write(content, width, 200);
        text.Fits = true;
        Assert.Equal(lines.Split('/'), Lines(text));
    }

    [Theory]
    [InlineData("Waffle")]
    [InlineData("Привет, мир")]
    [InlineData("Καλημέρα")]
    [InlineData("¿Qué? Äpfel, çay")]
    public void The_font_has_the_letters_of_our_languages(string content)
    {
        var text = Write(content);
        foreach (var c in text.Characters.Where(c => c.IsVisible))
            Assert.True(text.Vertices[c.Vertex + 2].X > text.Vertices[c.Vertex].X, $"\"{c.Character}\" has no width");
    }

    [Fact]
    public void Letters_can_be_moved_until_the_text_changes()
    {
        var text = Write("ab");
        var before = text.Vertices.ToArray();
        for (var i = 0; i < 4; i++)
            text.Vertices[i] += new Vector2(0, 300);
        text.ApplyVertices();
        using var picture = new RenderTexture(1920, 1080);
        Camera.TargetTexture = picture;
        Frame();
        Assert.True(HasInk(picture, new(0, 660, 30, 60)));      // "a" is drawn higher
        Assert.False(HasInk(picture, new(0, 360, 18, 40)));
        text.Content = "abc";
        Assert.Equal(before[0], text.Vertices[0]);
        Frame();
        Assert.True(HasInk(picture, new(0, 360, 18, 40)));
    }

    static bool HasInk(RenderTexture picture, Rect area)
    {
        using var bitmap = SkiaSharp.SKBitmap.Decode(picture.EncodePng());
        for (var y = (int)area.Y; y < area.YMax; y++)
            for (var x = (int)area.X; x < area.XMax; x++)
                if (bitmap.GetPixel(x, picture.Height - 1 - y).Red > 128)
                    return true;
        return false;
    }

    [Fact]
    public void Who_waits_for_it_hears_once_that_a_text_has_changed()
    {
        var text = Write("first");
        var told = 0;
        text.Rendering += _ => told++;
        Frame();
        Frame();
        Assert.Equal(1, told);
        text.Content = "second";
        text.Content = "third";
        text.Color = Color.Red;
        Frame();
        Assert.Equal(2, told);
    }
}
