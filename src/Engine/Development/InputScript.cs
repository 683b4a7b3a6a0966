using System.Globalization;
using System.IO;
using System.Linq;

namespace Engine;

/// <summary>
/// Plays back what a person would do: one line an act, "SECONDS ACT ...". Places are pixels from the top left,
/// as they are read off a picture. The acts are listed in docs/development.md.
/// </summary>
public sealed class InputScript
{
    const double DragStep = 1.0 / 60;

    /// <summary>What keyboards and other programs call some keys.</summary>
    static readonly Dictionary<string, Key> _otherKeyNames = new()
    {
        ["return"] = Key.Enter,
        ["esc"] = Key.Escape,
        ["del"] = Key.Delete,
        ["ctrl"] = Key.LeftControl,
    };

    List<(double Time, Action Do)> _acts = [];
    int _next;

    public bool IsOver => _next == _acts.Count;

    /// <summary>Reads a script. Fails with a <see cref="FormatException"/> that names the line.</summary>
    public static InputScript Read(string file)
    {
        var script = new InputScript();
        var lines = File.ReadAllLines(file);
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i].Trim();
            if (line == "" || line.StartsWith('#'))
                continue;
            try
            {
                script.Add(line.Split(' ', StringSplitOptions.RemoveEmptyEntries));
            }
            catch (Exception e) when (e is FormatException or IndexOutOfRangeException or ArgumentException)
            {
                var problem = e is IndexOutOfRangeException ? "something is missing at its end" : e.Message;
                throw new FormatException($"{Path.GetFileName(file)}({i + 1}): \"{line}\" is no act: {problem}", e);
            }
        }
        script._acts = [.. script._acts.OrderBy(static a => a.Time)];   // at the same time: as written
        return script;
    }

    /// <summary>Begins to act: each act happens at the start of the frame that reaches its time.</summary>
    public void Start() => GameLoop.Steps = GameLoop.Steps with { Children = [new(typeof(InputScript), Run), .. GameLoop.Steps.Children] };

    void Run()
    {
        while (_next < _acts.Count && _acts[_next].Time <= Time.UnscaledNow)
            _acts[_next++].Do();
    }

    void Add(string[] words)
    {
        var time = Number(words[0]);
        Vector2 At(int i) => new(Number(words[i]), Number(words[i + 1]));
        switch (words[1])
        {
            case "move":
                Mouse(time, DeviceEventKind.MouseMoved, At(2));
                break;
            case "click":
                Mouse(time, DeviceEventKind.MouseMoved, At(2));
                Mouse(time + DragStep, DeviceEventKind.MouseDown, At(2));
                Mouse(time + 4 * DragStep, DeviceEventKind.MouseUp, At(2));
                break;
            case "press":
                Mouse(time, DeviceEventKind.MouseMoved, At(2));
                Mouse(time + DragStep, DeviceEventKind.MouseDown, At(2));
                break;
            case "release":
                Mouse(time, DeviceEventKind.MouseUp, At(2));
                break;
            case "drag":
                Drag(time, At(2), At(4), words.Length > 6 ? Number(words[6]) : 0.3f);
                break;
            case "wheel":
                var turn = new Vector2(0, Number(words[2]));
                _acts.Add((time, () => DeviceEvents.Add(new(DeviceEventKind.Wheel) { Position = turn })));
                break;
            case "key":
                var key = ParseKey(words[2]);
                _acts.Add((time, () => DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = key })));
                _acts.Add((time + 4 * DragStep, () => DeviceEvents.Add(new(DeviceEventKind.KeyUp) { Key = key })));
                break;
            case "type":
                var text = string.Join(' ', words[2..]);
                _acts.Add((time, () => DeviceEvents.Add(new(DeviceEventKind.TextTyped) { Text = text })));
                break;
            case "picture":
                var file = Path.GetFullPath(words[2]);
                _acts.Add((time, () => Photographer.NextFile = file));
                break;
            case "quit":
                _acts.Add((time, () => QuitAfterFrame().Forget()));
                break;
            default:
                throw new FormatException($"nothing is called \"{words[1]}\"");
        }
    }

    static Key ParseKey(string name)
    {
        if (Enum.TryParse<Key>(name, ignoreCase: true, out var key))
            return key;
        var meant = _otherKeyNames.GetValueOrDefault(name.ToLowerInvariant());
        var hint = meant == Key.None ? Nearest.Hint(name, Enum.GetNames<Key>()) : $"; near: \"{meant}\"";
        throw new FormatException($"there is no key \"{name}\"{hint}");
    }

    static async Task QuitAfterFrame()
    {
        await Wait.EndOfFrame();
        App.Quit();
    }

    void Drag(double time, Vector2 from, Vector2 to, float seconds)
    {
        Mouse(time, DeviceEventKind.MouseMoved, from);
        Mouse(time + DragStep, DeviceEventKind.MouseDown, from);
        for (var passed = DragStep; passed < seconds; passed += DragStep)
            Mouse(time + DragStep + passed, DeviceEventKind.MouseMoved, Vector2.Lerp(from, to, (float)(passed / seconds)));
        Mouse(time + DragStep + seconds, DeviceEventKind.MouseMoved, to);
        Mouse(time + 2 * DragStep + seconds, DeviceEventKind.MouseUp, to);
    }

    void Mouse(double time, DeviceEventKind kind, Vector2 at) =>
        _acts.Add((time, () => DeviceEvents.Add(new(kind) { Position = new(at.X, Screen.Height - at.Y) })));

    static float Number(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);
}
