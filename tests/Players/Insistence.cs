using System.Linq;
using DevTools;
using Engine;
using Game.Ui;
using SVCore;

namespace Players;

/// <summary>Buys a second chance when the level is lost, but no third one.</summary>
sealed class Insistence : Behaviour
{
    const double SecondsBetweenClicks = 1;

    double _nextClick;

    protected override void OnUpdate()
    {
        if (Time.UnscaledNow < _nextClick || !StatesManager.IsSettled)
            return;
        _nextClick = Time.UnscaledNow + SecondsBetweenClicks;
        if (CoreHub.States.Current is LevelFailedWarningState)
            Hand.Click(new Vector2(Screen.Width * 0.95f, Screen.Height * 0.3f));   // a message, which goes when something is clicked
        else if (CoreHub.States.Current is SecondChanceState offer)
            Click(offer.Data.Controller.UsesCount == 0 ? "Buy" : "Close");
    }

    static void Click(string name)
    {
        var button = CoreHub.ContextManager.Root2D.GetAllInChildren<Button>().LastOrDefault(one => one.SceneObject.Name == name);
        if (button != null && Hand.IsBright(button))
            Hand.Click(button);
    }
}
