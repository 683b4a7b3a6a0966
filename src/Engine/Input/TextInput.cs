namespace Engine;

/// <summary>What a text field needs of the system: the clipboard, and to be told when somebody writes.</summary>
public static class TextInput
{
    static string _ownClipboard = "";
    static InputField? _field;

    static TextInput() => GameLoop.OnReset(() => (_ownClipboard, _field, ReadClipboard, WriteClipboard, EditingChanged) = ("", null, null, null, null));

    /// <summary>Set by the window; without one, texts are only kept inside the game.</summary>
    public static Func<string>? ReadClipboard { get; set; }

    public static Action<string>? WriteClipboard { get; set; }

    /// <summary>The field that is being written into, or none: the window shows or hides its input method there.</summary>
    public static event Action<InputField?>? EditingChanged;

    public static string Clipboard
    {
        get => ReadClipboard?.Invoke() ?? _ownClipboard;
        set
        {
            _ownClipboard = value;
            WriteClipboard?.Invoke(value);
        }
    }

    internal static void Begin(InputField field)
    {
        _field = field;
        EditingChanged?.Invoke(field);
    }

    internal static void End(InputField field)
    {
        if (_field != field) return;
        _field = null;
        EditingChanged?.Invoke(null);
    }
}
