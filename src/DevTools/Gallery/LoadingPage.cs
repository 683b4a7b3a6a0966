using System.Collections;
using Engine;
using SVCore;

namespace DevTools.Gallery;

/// <summary>Loads nothing for three seconds, for those who work on the screen that is shown meanwhile.</summary>
sealed class LoadingPage : Behaviour
{
    [DrawnAs("loading")]
    static void Show()
    {
        Drawables.AddCamera();
        new SceneObject("Gallery").Add<LoadingPage>();
    }

    protected override void OnStart() => Run(Load());

    static IEnumerator Load()
    {
        var screen = Assets.Template("templates/framework/loading")!.Copy().Get<LoadingScreen>()!;
        screen.Activate(0).SetVersion("1.0.0 / 100");
        for (var seconds = 0f; seconds < 3; seconds += Time.Delta)
        {
            screen.SetPhase(MathF.Floor(seconds * 3) / 9, skipAnimation: false);
            yield return null;
        }
        screen.SetPhase(1, skipAnimation: true);
        screen.Deactivate(1);
    }
}
