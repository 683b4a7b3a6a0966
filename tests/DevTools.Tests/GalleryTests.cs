using DevTools.Gallery;
using Engine;
using Game.Tests;

namespace DevTools.Tests;

/// <summary>The pages that show how windows follow their view models, played for a while.</summary>
public class GalleryTests : GameTest
{
    static SceneObject Open(string page)
    {
        Drawables.AddCamera();
        return Assets.Template($"templates/gallery/{page}")!.Copy();
    }

    static string TextAt(SceneObject window, string name) => Find(window, name).GetInChildren<Text>(true)!.Content;

    static SceneObject Find(SceneObject window, string name) =>
        window.GetAllInChildren<Transform>(true).Find(t => t.Name == name)!.SceneObject;

    [Fact]
    public void Every_page_plays_and_gives_way_to_the_next_without_complaint()
    {
        Drawables.Open("gallery");
        GameLoop.Play(0.2);
        for (var i = 0; i < GalleryFrame.Pages.Count; i++)
        {
            GalleryFrame.Show(i);
            GameLoop.Play(7, 1.0 / 30);
            Assert.True(Logged.Count == 0, $"{GalleryFrame.Pages[i].Title}: {string.Join("; ", Logged)}");
        }
        GalleryFrame.Show(-1);
        GameLoop.Play(0.2);
        Assert.Equal(2, Scenes.Roots.Count);   // the frame and the overview
    }

    [Fact]
    public void What_the_player_writes_and_chooses_is_seen_everywhere()
    {
        var window = Open("player");
        var save = Find(window, "Save").Get<Button>()!;
        var field = Find(window, "Name").Get<InputField>()!;
        GameLoop.Play(0.1);

        field.Content = "";
        Assert.False(save.IsInteractable);
        field.Content = "Bob";
        save.OnSubmit();
        Assert.Equal("Welcome, Bob!", TextAt(window, "Message"));

        Find(window, "Volume").Get<Slider>()!.Value = 0.25f;
        Assert.Equal("25%", TextAt(window, "Percent"));
        Find(window, "Restore").Get<Button>()!.OnSubmit();
        GameLoop.Play(0.1);
        Assert.Equal(("Anna", "60%"), (field.Content, TextAt(window, "Percent")));
    }
}
