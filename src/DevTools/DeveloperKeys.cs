using Engine;
using Game.Models;
using Game.Ui;
using SVCore;
using Varnholt.Tools;

namespace DevTools;

/// <summary>F1 shows and hides the panels with cheats, F2 the monitor, F3 the console.</summary>
public sealed class DeveloperKeys : Behaviour
{
    ConsoleWindow? _console;

    protected override void OnUpdate()
    {
        if (Input.WasPressed(Key.F2))
            DebugPanel.IsActive = !DebugPanel.IsActive;
        if (Input.WasPressed(Key.F3))
            ToggleConsole();
        if (!StatesManager.GameStarted)
            return;
        var isShown = CoreHub.Models.Get<GeneralModel>().ShowDebugPanels;
        if (Input.WasPressed(Key.F1))
            isShown.Value = !isShown.Value;
        if (isShown.Value && !CoreHub.States.IsBusy)
            ShowPanel();
    }

    /// <summary>Brings the panel of the menu or of the level back after each change of the state: it goes with the other windows.</summary>
    static void ShowPanel()
    {
        if (CoreHub.States.Current is MainMenuState)
            Show<UIMainMenuDebugContext>();
        else if (CoreHub.States.Current is LevelState)
            Show<UILevelDebugContext>();

        static void Show<T>() where T : BaseDebugUIContext
        {
            if (CoreHub.ContextManager.Get<T>() is not { IsActivated: true })
                CoreHub.ContextManager.Activate<T>();
        }
    }

    void ToggleConsole()
    {
        if (!_console.IsAlive())
        {
            var window = Assets.Template("templates/developers/console")!.Copy();
            window.KeepAcrossScenes();
            _console = window.Get<ConsoleWindow>();
        }
        else
            _console.SceneObject.SetActive(!_console.SceneObject.ActiveSelf);
    }
}
