using Engine;
using Game.Startup;
using SVCore;

namespace DevTools.Gallery;

/// <summary>The message box over the running game: a long message with a link first, and a question under it.</summary>
sealed class MessageBoxPage : Behaviour
{
    const string Letter = "Dear guests, dear neighbours,\n\n"
        + "our waffle machine is ten years old today. Everybody who comes by before noon gets a cup of coffee, "
        + "and everybody who comes by after noon gets a piece of cake.\nWe look forward to seeing you!";

    [DrawnAs("gallery/message-box")]
    static void Show()
    {
        GameProgram.StartWithoutLessons();
        new SceneObject("Page").Add<MessageBoxPage>();
    }

    protected override void OnStart() => ShowAsync().Forget();

    static async Task ShowAsync()
    {
        await Wait.Until(static () => StatesManager.IsSettled);
        UIMessageBoxContext.ShowYesNo("GOOD NIGHT?", "The café closes for today.");
        UIMessageBoxContext.ShowInfo("A LETTER", Letter, "Read all letters");
    }
}
