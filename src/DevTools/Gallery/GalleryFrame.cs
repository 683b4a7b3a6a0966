using Engine;

namespace DevTools.Gallery;

/// <summary>
/// Leafs through pages that show what the engine and the game can do, to look at and to copy from. Escape leads to the overview, Page Up
/// and Page Down to the neighbours.
/// </summary>
public sealed class GalleryFrame : Behaviour
{
    public enum Kind { Engine, Window, Cafe }

    /// <param name="Name">What a developer has drawn under this name.</param>
    public sealed record Page(string Title, string Icon, string Name, Kind Kind = Kind.Engine);

    const string Overview = "templates/gallery/overview";

    public static readonly IReadOnlyList<Page> Pages =
    [
        new("Pictures", "icon-photo", "templates/gallery/pictures"),
        new("Effects", "icon-fire", "templates/gallery/effects"),
        new("Movement", "icon-amulet-velocity", "templates/gallery/movement"),
        new("Figures", "icon-outfit", "templates/gallery/fitting-room"),
        new("Texts", "icon-pencil", "templates/gallery/texts"),
        new("Controls", "icon-settings", "templates/gallery/controls"),
        new("Cameras", "icon-eye", "templates/gallery/cameras"),
        new("Ways", "icon-shoe", "templates/gallery/ways"),
        new("Sounds", "icon-sound", "templates/gallery/sounds"),
        new("Day result", "icon-star", "templates/gallery/day-result", Kind.Window),
        new("News", "icon-gift", "templates/gallery/news", Kind.Window),
        new("Order", "icon-dish", "templates/gallery/order", Kind.Window),
        new("Player", "icon-smile", "templates/gallery/player", Kind.Window),
        new("Staff", "icon-staff", "templates/gallery/staff", Kind.Window),
        new("Tasks", "icon-check", "templates/gallery/tasks", Kind.Window),
        new("Menu", "icon-recipes", "templates/gallery/dishes", Kind.Window),
        new("Store", "icon-shop", "templates/gallery/store", Kind.Window),
        new("Levels", "icon-map", "templates/gallery/levels", Kind.Window),
        new("Guest book", "icon-like", "templates/gallery/guest-book", Kind.Window),
        new("Wishes", "icon-guests", "gallery/wishes", Kind.Cafe),
        new("People", "icon-chair", "templates/gallery/people", Kind.Cafe),
        new("Level", "icon-clock", "templates/gallery/play", Kind.Cafe),
        new("Main menu", "icon-home", "templates/gallery/menu", Kind.Cafe),
        new("Loading", "icon-refill", "loading", Kind.Cafe),
    ];

    static int _shown = -1;

    [DrawnAs("gallery")]
    static void Open()
    {
        Scenes.Open = static name => Drawables.Open(name);
        _shown = -1;
        Assets.Template("templates/gallery/frame")!.Copy().KeepAcrossScenes();
        Scenes.Load(Overview);
    }

    /// <summary>Opens a page with the next frame, by its place in <see cref="Pages"/>; every other number is the overview.</summary>
    public static void Show(int page)
    {
        _shown = page < 0 || page >= Pages.Count ? -1 : page;
        Scenes.LoadAsync(_shown < 0 ? Overview : Pages[_shown].Name).Forget();
    }

    public void ShowOverview() => Show(-1);

    public void ShowNext() => Show(_shown + 1);

    protected override void OnUpdate()
    {
        if (Input.WasPressed(Key.Escape))
            ShowOverview();
        else if (Input.WasPressed(Key.PageDown))
            ShowNext();
        else if (Input.WasPressed(Key.PageUp))
            Show(_shown < 0 ? Pages.Count - 1 : _shown - 1);
    }
}
