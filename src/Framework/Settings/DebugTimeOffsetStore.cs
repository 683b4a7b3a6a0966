using System.Globalization;
using Engine;

namespace SVCore;

/// <summary>How far developers have moved the game's date. It is kept from run to run; the game that players get does not read it.</summary>
public sealed class DebugTimeOffsetStore
{
    const string Key = "lumo.time.debugOffset";

    TimeSpan? _offset;

    public TimeSpan Offset
    {
        // What cannot be read counts as none.
        get => _offset ??= App.IsDevelopment && TimeSpan.TryParse(Preferences.GetText(Key), CultureInfo.InvariantCulture, out var stored) ? stored : TimeSpan.Zero;
        set
        {
            _offset = value;
            Preferences.Set(Key, value.ToString());
            Preferences.Save();
        }
    }
}
