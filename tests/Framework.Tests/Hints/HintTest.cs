using Engine;
using SVCore;

namespace Framework.Tests.Hints;

/// <summary>A world seen by one camera, 10 units high around the origin, and a canvas with hints over it.</summary>
public abstract class HintTest : InterfaceTest
{
    protected sealed class Note : FloatingHint, IFloatingText
    {
        public string Said = "";

        public void Show(string text, Vector3 position, float showTime)
        {
            Said = text;
            Show(position, showTime);
        }
    }

    protected HintTest()
    {
        World = new SceneObject("World") { Tag = "MainCamera" }.Add<Camera>();
        World.OrthographicSize = 5;
        Manager = new SceneObject("Hints").Add<FloatingHintManager>();
        Manager.Canvas = Canvas;
        PlayFrames(1);
    }

    protected Camera World { get; }

    protected FloatingHintManager Manager { get; }

    /// <summary>A hint of the interface with further components, to be registered as a template.</summary>
    protected T Template<T>(params Type[] components) where T : FloatingHint
    {
        var o = new SceneObject("Hint", null, [typeof(RectTransform), .. components]) { Layer = Layers.Named("UI") };
        o.SetActive(false);
        return o.Add<T>();
    }

    protected Hints<Note> Notes(int count = 2, int spare = 0, FloatingAnimateModes mode = FloatingAnimateModes.Custom, bool grows = false, params Type[] components) =>
        Manager.Register<Note>(new() { Template = Template<Note>(components), PoolCount = count, PoolReleaseCount = spare, Mode = mode, NewAllocationsAllowed = grows });
}
