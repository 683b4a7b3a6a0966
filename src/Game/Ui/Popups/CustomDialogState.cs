using SVCore;

namespace Game.Ui;

/// <summary>Asks the player something, with as many answers as it needs. Open it with a <see cref="DialogData"/>.</summary>
public sealed class CustomDialogState : PausingWindowState<UICustomDialogContext>
{
    /// <summary>Where the dialog stands, so that nobody pays by tapping twice at one place.</summary>
    public enum Place
    {
        Middle = 0,

        /// <summary>Over a shop, which has no goods where the answers are then.</summary>
        Low = 1,

        /// <summary>Above the buttons of a menu that lead to an answer with a price.</summary>
        High = 2,
    }

    /// <param name="IsPrimary">The answer that the game recommends.</param>
    /// <param name="CloseOnClick">The dialog goes before <paramref name="Callback"/> is called.</param>
    /// <param name="IsCostly">The player loses something by this answer, such as a life.</param>
    public readonly record struct Option(bool IsPrimary, string Text, bool CloseOnClick, Action? Callback, bool IsCostly = false);

    public sealed class DialogData(string message, IReadOnlyList<Option> options, bool pauseGame = false, bool showCloseButton = true,
        Action? closeCallback = null, Place place = Place.Middle) : RestorableStateData
    {
        public string Message { get; } = message;
        public IReadOnlyList<Option> Options { get; } = options;
        public bool PauseGame { get; } = pauseGame;
        public bool ShowCloseButton { get; } = showCloseButton;
        public Action? CloseCallback { get; } = closeCallback;
        public Place Place { get; } = place;
    }

    public DialogData Data => RawData as DialogData ?? new("", []);

    protected override void CreateDefaultData() => SetData(new DialogData("", []));

    protected override bool PausesGame => Data.PauseGame;
}
