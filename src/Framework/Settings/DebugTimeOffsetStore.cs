using System.Globalization;
using Engine;

namespace SVCore;

/// <summary>
/// Remembers from run to run how far developers have moved the game's date. The game that players get ignores it.
/// </summary>
public sealed class DebugTimeOffsetStore
{
    const string Key = "lumo.time.debugOffset";

    TimeSpan? _offset;

    public TimeSpan Offset
    {
        get => _offset ??= Read();
        set
        {
            _offset = value;
            Preferences.Set(Key, value.ToString());
            Preferences.Save();
        }
    }

    static TimeSpan Read()
    {
        if (!App.IsDevelopment)
            return TimeSpan.Zero;
        var isReadable = TimeSpan.TryParse(Preferences.GetText(Key), CultureInfo.InvariantCulture, out var stored);
        return isReadable ? stored : TimeSpan.Zero;
    }
}
