using Binding;
using Game.Ui;

namespace Game.Events;

/// <summary>How long a season still runs, as players read it. Update it in every frame: the text is written only when it changes.</summary>
public sealed class SeasonTimeText(StringProperty text)
{
    const string Over = "--:--";

    int? _shownSeconds;

    public void Update<T>(in EventSeason<T> season)
    {
        var seconds = season.IsEmpty ? 0 : season.SecondsLeft;
        if (seconds == _shownSeconds)
            return;
        _shownSeconds = seconds;
        text.Value = seconds < 1 ? Over : TimeLeftFormatter.FormatClock(seconds);
    }
}
