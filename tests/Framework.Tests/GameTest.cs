/*
 * Gives a test a whole game made of files: it points the content and player folders at a fresh
 * temporary directory, writes templates there as XML and lets the engine load them. The
 * constructor prepares the folders and a window animator. A derived test then writes its windows
 * and calls StartGame, which writes the root object, copies it into the scene and plays the first
 * frames. Dispose undoes this in the order that the shared static folders require.
 */
using System.IO;
using System.Linq;
using Engine;
using SVCore;

namespace Framework.Tests;

/// <summary>A small game that starts through its root, with states and windows of the test's own.</summary>
public abstract class GameTest : FrameworkTest
{
    /// <summary>
    /// Read by a field initialiser, which runs before the constructor body changes the static
    /// value, so that Dispose can put it back.
    /// </summary>
    readonly string _formerContent = DataFolders.Content;
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    protected GameTest()
    {
        (DataFolders.Content, DataFolders.Player) = (_folder, Path.Combine(_folder, "player"));
        // Has to follow the change of folders, otherwise preferences loaded for the former folder
        // would stay in force.
        Preferences.Reload();
        // Showing and hiding take 0.2 seconds, that is 12 frames of a sixtieth. Tests that wait
        // for a window count on this.
        Write("animators/window", """
            <Animator>
              <Trigger name="Show"/><Trigger name="Hide"/>
              <State name="Rest"/>
              <State name="Show"><Change field="CanvasGroup.Alpha" keys="0: 0; 0.2: 1"/></State>
              <State name="Hide"><Change field="CanvasGroup.Alpha" keys="0: 1; 0.2: 0"/></State>
              <Any><Go to="Show" when="Show"/><Go to="Hide" when="Hide"/></Any>
            </Animator>
            """);
    }

    protected void Write(string path, string content) => WriteText(path + ".xml", content);

    /// <summary>
    /// Takes the full file name, while Write adds the ".xml". Missing folders are made and an
    /// existing file is overwritten, so a test can replace a template written earlier.
    /// </summary>
    protected void WriteText(string path, string content)
    {
        var file = Path.Combine(_folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, content);
    }

    /// <summary>A template for a window, named as the context manager looks for it.</summary>
    protected void WriteWindow<T>(string attributes = "", bool isAnimated = true) where T : BaseContext => Write($"windows/{typeof(T).Name.Replace("Context", "")}", $"""
        <Rect fill="0"><Canvas/><InterfaceRaycaster/><CanvasGroup/>{(isAnimated ? "<Animator controller=\"animators/window\"/>" : "")}
          <{NameOf(typeof(T))} {attributes}/>
        </Rect>
        """);

    /// <summary>Starts a game with these states; the first is the one to start with, the second the main menu.</summary>
    protected void StartGame(params Type[] states)
    {
        // At least one state is needed, as the first is read without a check. With a single state
        // the index is capped at 0, so it is the main menu too. EmptyState is added to whatever
        // the test passes. Each object bears the short name of its state, the component inside it
        // the full one.
        Write("root", $"""
            <Object name="Root">
              <CoreBehaviour/>
              <Object name="States">
                <StatesManager startState="{states[0].Name}" mainMenuState="{states[Math.Min(1, states.Length - 1)].Name}"/>
                <DelayersManager/>
                {string.Concat(states.Append(typeof(EmptyState)).Select(s => $"<Object name=\"{s.Name}\"><{NameOf(s)} {AttributesOf(s)}/></Object>"))}
              </Object>
              <Object name="Windows">
                <ContextManager uiPrefabsRootPath="windows/" dataContextsRootPath="data/" subDirectories="more/" root2D="2D" root3D="3D" dataRoot="Data" shadow2D="Shadow"/>
                <Object name="2D"><Rect name="Shadow"><Canvas/><CanvasGroup alpha="0"/><ModalShadow/></Rect></Object>
                <Object name="3D"/>
                <Object name="Data"/>
              </Object>
              <Object name="Shutters"><ShutterController/>
                <Rect name="Fader" active="false"><CanvasGroup alpha="0"/><FaderShutterNode canvasGroup="."/></Rect>
              </Object>
              <Object name="Voice"><GodVoice/></Object>
              <Object name="Loading" active="false"><LoadingScreen/></Object>
              <Object name="Hints"><FloatingHintManager/></Object>
              <Object name="Sound"><SoundController/></Object>
            </Object>
            """);
        CoreBehaviour.RegisterCoreUpdates();
        Assets.Template("root")!.Copy();
        PlayFrames(6);
    }

    /// <summary>Several tests have a state of the same name.</summary>
    static string NameOf(Type component) => component.FullName!.Replace('+', '.');

    /// <summary>
    /// Lets a test add XML attributes to the component of a state; the text goes into the tag
    /// unchanged.
    /// </summary>
    protected virtual string AttributesOf(Type state) => "";

    public override void Dispose()
    {
        // The game is reset first, while its files still exist. Then the folder is put back before
        // preferences are read again, and the directory is deleted last, when nothing points to
        // it.
        base.Dispose();
        DataFolders.Content = _formerContent;
        Preferences.Reload();
        Directory.Delete(_folder, true);
    }
}
