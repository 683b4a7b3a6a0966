using System.Linq;
using Game.Config;
using Game.Models;
using SVCore;

namespace Game.Ui;

/// <summary>
/// Shows each film of the game once. A film counts as seen from the moment in which it is called for: whatever becomes of it then,
/// it never stands between the player and his next level again.
/// </summary>
public static class Premieres
{
    /// <summary>Whether films are shown. Developers who look at something else switch them off.</summary>
    public static bool AreShown { get; set; } = true;

    static PlayerModel Player => CoreHub.Models.Get<PlayerModel>();

    static CutsceneDB Films => CoreHub.ContextManager.Get<DatabasesContext>().CutsceneDB;

    /// <summary>The film that comes before the menu with the player's next level, unless he has seen it.</summary>
    public static CutsceneConfig? FindBeforeMenu()
    {
        var next = CoreHub.Models.Get<ProgressModel>().Current.Value;
        return AreShown ? Films.FirstOrDefault(film => film.BeforeLevel == next && !Player.SeenFilms.Contains(film.Id)) : null;
    }

    /// <returns>False when the player has seen the film already. Then nothing happens.</returns>
    /// <param name="goOn">Leads to what follows the film. Called once.</param>
    public static bool TryShow(CutsceneTypeEnum type, Action goOn)
    {
        if (!Films.TryGetConfig(type, out var film) || Player.SeenFilms.Contains(film.Id))
            return false;
        Show(film, goOn);
        return true;
    }

    public static void Show(CutsceneConfig film, Action goOn)
    {
        Player.SeenFilms.Add(film.Id);
        CoreHub.States.Open<CutsceneState>(new CutsceneStateData(film.CutsceneType, goOn));
    }
}
