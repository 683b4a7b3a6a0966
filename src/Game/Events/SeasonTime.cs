using System.Reactive.Disposables;
using Binding;
using Engine;
using Game.Ui;
using SVCore;

namespace Game.Events;

/// <summary>Tells players how long a season still lasts.</summary>
public static class SeasonTime
{
    const string Over = "--:--";

    public static string GetText<T>(in EventSeason<T> season)
    {
        var seconds = season.SecondsLeft;
        return seconds > 0 ? TimeLeftFormatter.FormatClock(seconds) : Over;
    }

    /// <summary>Keeps the text true for the present season, also when another one follows.</summary>
    public static IDisposable Follow<T>(IObservable<EventSeason<T>> seasons, StringProperty text)
    {
        var shown = new SerialDisposable();
        return new CompositeDisposable(seasons.Subscribe(season => shown.Disposable = Show(season, text)), shown);
    }

    /// <summary>Keeps the text true for one season: every second on its last day, before that when another language is chosen.</summary>
    public static IDisposable Show<T>(EventSeason<T> season, StringProperty text)
    {
        Refresh();
        return season.DaysLeft < 1
            ? FrameStreams.Timer(1, 1, GameTime.Unscaled).Subscribe(_ => Refresh())
            : LocalizationService.LocaleChanged.Subscribe(_ => Refresh());

        void Refresh() => text.Value = GetText(season);
    }
}
