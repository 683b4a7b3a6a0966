using Engine;
using SVCore;

namespace DevTools.Gallery;

/// <summary>Shows all kinds of hints over the café, for those who work on them.</summary>
static class HintsPage
{
    [DrawnAs("hints")]
    static void Show()
    {
        Assets.Template("templates/cafe/furnished")!.Copy();
        Drawables.AddCamera();
        var hints = MakeManager();
        hints.AddWorld("Well done!", new(-6.5f, 2.4f, 0), "default");
        hints.AddWorld("too far to the left", new(-9.4f, -0.4f, 0), "default");
        hints.AddWorld("+ 2 guests", new(-3.2f, 2.4f, 0), "world");
        hints.AddWorld("Rush hour!", default, "screen");
        hints.AddWorld("+25", new(0, 2.4f, 0), "coins");
        ((ITrailedHint)hints.AddWorld("+140", new(3.4f, 2.4f, 0), "HUD")!).ShowTrail();
        Bubble<TimerBubble>(hints, "timer-bubble", new(6.2f, 2.6f, 0)).SetPhase(0.7f).SetSpeedUp(true);
        Bubble<ThinkBubble>(hints, "think-bubble", new(-6, -3.2f, 0)).SetIcon(SpriteLibrary.Find("ui/icon-cake"));
        ShowMood(hints, "Happy", new(-2, -2.6f, 0));
        ShowMood(hints, "Angry", new(1.5f, -2.6f, 0));
        ShowMood(hints, "Surprised", new(5, -2.6f, 0));
    }

    /// <summary>Writes a word below something that stands in the world.</summary>
    public static void AddLabel(FloatingHintManager hints, string text, Vector3 place)
    {
        var label = new SceneObject("Label", hints.Canvas!.Transform, typeof(RectTransform), typeof(Text)).Get<Text>()!;
        label.Content = text;
        label.Wraps = false;
        label.FontSize = 28;
        label.Alignment = Alignment.MiddleCenter;
        label.Transform.Position = hints.WorldToScreen(place);
    }

    internal static FloatingHintManager MakeManager()
    {
        var camera = new SceneObject("Interface camera") { Layer = Layers.Named("UI") }.Add<Camera>();
        camera.Depth = 10;
        camera.Clear = CameraClear.Nothing;
        camera.LayerMask = Layers.Mask("UI");
        camera.SceneObject.Add<InterfaceCamera>();
        var hints = Assets.Template("templates/framework/hints")!.Copy().Get<FloatingHintManager>()!;
        var canvas = new SceneObject("Canvas", null, typeof(RectTransform), typeof(Canvas)) { Layer = camera.SceneObject.Layer };
        hints.Canvas = canvas.Get<Canvas>()!;
        hints.Canvas.Camera = camera;
        GameLoop.Tick(0);   // the kinds are there from the first frame on
        return hints;
    }

    static T Bubble<T>(FloatingHintManager hints, string template, Vector3 position) where T : FloatingHint
    {
        var kind = hints.Register<T>(new()
        {
            Template = Assets.Load<T>("templates/hints/" + template),
            Mode = FloatingAnimateModes.Custom,
        });
        var hint = kind.Spawn(2.5f)!;
        hint.LaunchAnimator(1).MoveInWorld(position);
        return hint;
    }

    static void ShowMood(FloatingHintManager hints, string mood, Vector3 position)
    {
        var emotion = (FloatingEmotion)hints.Spawn("emotion")!;
        emotion.AssignEmotion(mood);
        emotion.Show("", hints.WorldToScreen(position), 2.5f);
    }
}
