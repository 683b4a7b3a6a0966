using System.Reactive.Disposables;
using Game.Models;
using SVCore;

namespace Game.Events;

/// <summary>The player's name among the competitors. As long as he has chosen none, it is "Player" in his own language.</summary>
public static class CompetitorName
{
    public static string Of(string? name) => string.IsNullOrEmpty(name) ? LocKeys.UI.WindowTournamentEventNoName.Localize() : name;

    /// <summary>Tells the name now, and again when the player takes another name or another language.</summary>
    public static IDisposable Follow(PlayerModel player, Action<string> tell) => new CompositeDisposable(
        player.PlayerName.Subscribe(name => tell(Of(name))),
        LocalizationService.LocaleChanged.Subscribe(_ => tell(Of(player.PlayerName.Value))));
}
