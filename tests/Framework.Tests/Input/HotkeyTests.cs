/*
 * Checks which open window a hotkey reaches, by letting small window classes write each call into
 * one shared list. A test creates windows with the static Open, which only builds the object, and
 * then calls the instance Open, which activates the context and puts its hotkeys to work. Press
 * and Release of the base class each play one frame, so a call has landed by the time the list is
 * compared.
 */
using Engine;
using SVCore;

namespace Framework.Tests.Input;

public class HotkeyTests : InputTest
{
    /// <summary>
    /// Static because the nested windows have no reference to the test. xUnit builds a new instance
    /// for each test, so the constructor empties the list each time.
    /// </summary>
    static readonly List<string> _calls = [];

    public HotkeyTests() => _calls.Clear();

    class Window : BaseContext
    {
        [GameHotkey(InputActionType.NavBack)]
        protected virtual void GoBackOne()
        {
            _calls.Add($"back {Name}");
            // Switches its own object off in the middle of the call, so the window below becomes
            // the newest while the key is still down.
            if (Name == "closing")
                SceneObject.SetActive(false);
        }

        [GameHotkey(InputActionType.NavDown, repeat: true)]
        void Next() => _calls.Add($"next {Name}");

        public void Open() => OnActivate();

        public void Close() => OnDeactivate();
    }

    sealed class Hall : Window
    {
        [GameHotkey(InputActionType.NavOk)]
        void Accept() => _calls.Add("ok hall");
    }

    [GameHotkeyBlocker]
    sealed class Dialog : BaseContext
    {
        public void Open() => OnActivate();

        public void Close() => OnDeactivate();
    }

    /// <summary>
    /// The object's name comes back as Name in the recorded calls, which tells the windows apart.
    /// </summary>
    static T Open<T>(string name) where T : BaseContext => new SceneObject(name).Add<T>();

    [Fact]
    public void The_newest_window_gets_the_key_alone()
    {
        var (under, top) = (Open<Window>("under"), Open<Window>("top"));
        under.Open();
        top.Open();
        Press(Key.Escape);
        Release(Key.Escape);
        top.Close();
        Assert.True(HotkeyManager.IsHokeyRegistered(InputActionType.NavBack));
        Press(Key.Escape);
        Release(Key.Escape);
        under.Close();
        Press(Key.Escape);
        Assert.Equal(["back top", "back under"], _calls);
    }

    [Fact]
    public void A_window_that_closes_with_the_key_does_not_close_the_next_one_too()
    {
        Open<Window>("under").Open();
        Open<Window>("closing").Open();
        // The key is not released, so the frames that follow would show a held press passing on to
        // "under".
        Press(Key.Escape);
        PlayFrames(3);
        Assert.Equal(["back closing"], _calls);
    }

    [Fact]
    public void A_dialog_hides_the_hotkeys_below_it()
    {
        Open<Hall>("hall").Open();
        var dialog = Open<Dialog>("dialog");
        dialog.Open();
        Press(Key.Space);
        Release(Key.Space);
        // Switching the object off must lift the block just as Close does. Of three presses the
        // first is hidden, and the second and third reach the hall.
        dialog.SceneObject.SetActive(false);
        Press(Key.Space);
        Release(Key.Space);
        dialog.SceneObject.SetActive(true);
        dialog.Close();
        Press(Key.Space);
        Assert.Equal(["ok hall", "ok hall"], _calls);
    }

    [Fact]
    public void A_held_key_comes_again_where_that_is_wanted()
    {
        Open<Window>("list").Open();
        Press(Key.Down);
        PlayFrames(15);
        Assert.Single(_calls);
        GameLoop.Play(0.2);
        Assert.Equal(3, _calls.Count);

        // Down is still held and may go on repeating, so the last check counts the "back list"
        // calls alone. NavBack has no repeat and comes once in a whole second.
        _calls.Clear();
        Press(Key.Escape);
        GameLoop.Play(1);
        Assert.Single(_calls.FindAll(call => call == "back list"));
    }

    [Fact]
    public void While_input_is_locked_no_hotkey_is_called()
    {
        Open<Window>("window").Open();
        var handle = Manager.Disable(this);
        Press(Key.Escape);
        Release(Key.Escape);
        handle.Dispose();
        Press(Key.Escape);
        Assert.Single(_calls);
    }

    [Fact]
    public void Whoever_writes_a_text_presses_no_hotkeys()
    {
        Open<Window>("window").Open();
        new SceneObject("Events").Add<EventSystem>();
        var field = new SceneObject("Name", null, typeof(RectTransform)).Add<InputField>();
        field.Select();
        Press(Key.S);
        Release(Key.S);
        // This Escape still belongs to the field. The window hears the next one, after a release.
        Press(Key.Escape);
        Assert.Empty(_calls);
        Release(Key.Escape);
        Press(Key.Escape);
        Assert.Equal(["back window"], _calls);
    }

    [Fact]
    public void An_open_list_closes_before_its_window()
    {
        Open<Window>("window").Open();
        new SceneObject("Events").Add<EventSystem>();
        var canvas = new SceneObject("Canvas", null, typeof(RectTransform), typeof(Canvas)).Transform;
        var list = new SceneObject("List", canvas, typeof(RectTransform)).Add<Dropdown>();
        list.Options = [new("one"), new("two")];
        list.Template = (RectTransform)new SceneObject("Rows", list.Transform, typeof(RectTransform)).Transform;
        new SceneObject("Row", list.Template, typeof(RectTransform)).Add<Toggle>();
        list.Open();

        // The first Escape is used up by the list, the second goes to the window.
        Press(Key.Escape);
        Release(Key.Escape);
        Assert.False(list.IsOpen);
        Assert.Empty(_calls);
        Press(Key.Escape);
        Assert.Equal(["back window"], _calls);
    }

    [Fact]
    public void Keys_press_no_button_while_input_is_locked()
    {
        var clicks = 0;
        new SceneObject("Events").Add<EventSystem>();
        var button = new SceneObject("Button", null, typeof(RectTransform)).Add<Button>();
        button.Clicked.Add(() => clicks++);
        button.Select();
        // The lock ends while Enter is still down, so the release that follows must not complete a
        // click.
        using (Manager.Disable(this))
            Press(Key.Enter);
        Release(Key.Enter);
        Assert.Equal(0, clicks);
        Press(Key.Enter);
        Assert.Equal(1, clicks);
    }
}
