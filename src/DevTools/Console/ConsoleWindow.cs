using System.Linq;
using Engine;

namespace DevTools;

/// <summary>Types into the <see cref="DebugConsole"/>: Enter runs the line, Tab completes it, the up key brings former ones back.</summary>
public sealed class ConsoleWindow : Behaviour
{
    const int LinesShown = 20;

    [Authored] Text _lines = null!;
    [Authored] InputField _field = null!;

    int _shownVersion = -1;

    protected override void OnWake() => _field.Submitted.Add(line =>
    {
        DebugConsole.Execute(line);
        Write("");
    });

    protected override void OnEnable() => Write("");

    protected override void OnUpdate()
    {
        if (Input.WasPressed(Key.Tab))
            Write(DebugConsole.AutoComplete(_field.Content));
        else if (Input.WasPressed(Key.Up))
            Write(DebugConsole.PreviousHistoryEntry());
        // Whoever sees the console writes into it; else keys would play the game behind it.
        EventSystem.Current?.Select(_field.SceneObject);
        _field.BeginEditing();
        if (_shownVersion == DebugConsole.LogVersion)
            return;
        _shownVersion = DebugConsole.LogVersion;
        _lines.Content = string.Join('\n', DebugConsole.Lines.TakeLast(LinesShown));
    }

    void Write(string text)
    {
        _field.Content = text;
        _field.Caret = text.Length;
    }
}
