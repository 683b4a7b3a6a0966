using System.Linq;
using Engine;
using Game.Boosts;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace DevTools.Gallery;

/// <summary>
/// A boost as the player uses it, in a restaurant that has been left alone for a while: "boost#FreezeClients", or "boost#FreezeClients
/// 4-30" for another level.
/// </summary>
static class BoostsPage
{
    const float Served = 22, Neglected = 17;   // seconds
    static readonly LevelId _usualLevel = new(2, 45);

    [DrawnAs("boost")]
    static void Show(string boost)
    {
        var words = boost.Split(' ');
        if (!Enum.TryParse<BoostTypeEnum>(words[0], out var type))
            type = BoostTypeEnum.RefillPatience;
        if (!LevelId.TryParse(words[^1], out var level))
            level = _usualLevel;
        ShowAsync(type, level).Forget();
    }

    static async Task ShowAsync(BoostTypeEnum type, LevelId level)
    {
        GameProgram.StartWithoutLessons();
        await Wait.Until(static () => StatesManager.IsSettled);
        FastForward.To(level);
        var isTakenAlong = !BoostParameterMap.IsInGameBoost(type);
        CoreHub.States.Open<LevelState>(new LevelState.StartData(level) { Boosts = isTakenAlong ? [type] : [] });
        var player = new SceneObject("Player").Add<AutoPlayer>();
        if (isTakenAlong)
            return;
        await Wait.Until(static () => GameSessionContext.Running is { State: SessionState.Play });
        await Wait.Seconds(Served);
        player.SceneObject.Destroy();
        await Wait.Seconds(Neglected);
        // A boost that is not in the bar comes with a second chance.
        if (CoreHub.ContextManager.Get<UIHUDTopbarContext>().Boosts.FirstOrDefault(boost => boost.BoostType == type) is { } button)
            button.View!.Get<Button>()!.Clicked.Invoke();
        else
            CoreHub.ContextManager.Get<BoostsContext>().UseBoost(new(type, IsFree: true));
    }
}
