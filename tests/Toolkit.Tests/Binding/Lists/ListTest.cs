/*
 * Sets up what the tests of list views share: a screen, a camera, an event system, a canvas and a
 * Window whose Rows the views bind to. A derived test makes a template and a list, gives the
 * template to the list, switches the list on and then moves time with Tick. Point and Wheel queue
 * device events and play a frame, so input takes the same way as time. Shown reads back which rows
 * stand in the content.
 */
using System.Linq;
using Binding;
using Core.Bindings.Components;
using Engine;

namespace Toolkit.Tests.Bindings;

/// <summary>A window with a list of 400 x 300 pixels in the lower left corner of the screen, and a hand that uses it.</summary>
public abstract class ListTest : ToolkitTest
{
    protected const float Frame = 0.02f;

    protected enum RowKind { Plain, Tall }

    protected class Row : BaseListElementData
    {
        public StringProperty Label = new();
        public EnumProperty<RowKind> Kind = new();

        /// <summary>
        /// Name has no storage of its own; it reads and writes Label, so a change to the label
        /// changes what Shown and Names give.
        /// </summary>
        public string Name { get => Label.Value!; init => Label.Value = value; }

        public override string ToString() => Name;
    }

    protected class Window : BaseBindingBehaviourTarget
    {
        public ListProperty<Row> Rows = new();
    }

    protected readonly Canvas Canvas;
    protected readonly Window Shop;

    protected ListTest()
    {
        Screen.SetSize(1920, 1080);
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.SceneObject.Add<InterfaceCamera>();
        new SceneObject("Events").Add<EventSystem>();
        Canvas = new SceneObject("Canvas", null, typeof(RectTransform), typeof(Canvas), typeof(InterfaceRaycaster)).Get<Canvas>()!;
        Canvas.Camera = camera;
        Shop = Canvas.SceneObject.Add<Window>();
    }

    protected ListProperty<Row> Rows => Shop.Rows;

    protected string Names => string.Concat(Rows.Select(row => row.Name));

    /// <summary>
    /// One row per letter. Without a height Size stays at its default; with 50, say, each row is
    /// 400 x 50.
    /// </summary>
    protected static Row[] Make(string names, float height = 0) =>
        [.. names.Select(name => new Row { Name = name.ToString(), Size = height > 0 ? new(400, height) : default })];

    protected static RectTransform Area(string name, Transform parent, Vector2 anchorMin, Vector2 anchorMax, Vector2 pivot, Vector2 size)
    {
        var area = (RectTransform)new SceneObject(name, parent, typeof(RectTransform)).Transform;
        (area.AnchorMin, area.AnchorMax, area.Pivot, area.SizeDelta, area.AnchoredPosition) = (anchorMin, anchorMax, pivot, size, default);
        return area;
    }

    /// <summary>A list with a window and a content that hangs from its upper edge, or from the left one; it is still switched off.</summary>
    protected (T List, RectTransform Content) MakeList<T>(bool isVertical = true, bool isScrolled = true) where T : BaseBinding
    {
        var list = Area("List", Canvas.Transform, default, default, default, new(400, 300));
        // Switched off before any component is added, so that path, template and scrolling can be
        // set before the binding wakes. The caller has to switch it on.
        list.SceneObject.SetActive(false);
        list.SceneObject.Add<Image>();
        // The vertical content spans the width of the list, so its own width is 0, and its pivot
        // at the top makes it grow downwards. The horizontal one does the same from the left edge.
        var content = isVertical
            ? Area("Content", list, new(0, 1), Vector2.One, new(0.5f, 1), new(0, 300))
            : Area("Content", list, default, new(0, 1), new(0, 0.5f), new(400, 0));
        if (isScrolled)
        {
            var view = list.SceneObject.Add<ScrollRect>();
            (view.Content, view.Horizontal, view.Vertical) = (content, !isVertical, isVertical);
        }
        var binding = list.SceneObject.Add<T>();
        // Names the field on the target component; any target used in place of Window needs a
        // field Rows too.
        binding.Path = "Rows";
        return (binding, content);
    }

    /// <summary>A template that has never been awake.</summary>
    protected static T MakeTemplate<T>(Vector2 size, params Type[] components) where T : Component
    {
        var shelf = new SceneObject("Templates");
        // The parent is switched off, not the template, whose own switch is left alone.
        shelf.SetActive(false);
        var original = new SceneObject("Row", shelf.Transform, [typeof(RectTransform), typeof(T), .. components]);
        var area = (RectTransform)original.Transform;
        (area.AnchorMin, area.AnchorMax, area.SizeDelta) = (new(0, 1), new(0, 1), size);
        return original.Get<T>()!;
    }

    protected static AnimatorController Animation(params string[] triggers)
    {
        var controller = new AnimatorController();
        foreach (string trigger in triggers)
            controller.Parameters.Add(new(trigger, ParameterType.Trigger));
        return controller;
    }

    /// <summary>What stands in the rows, from the first child to the last; those switched off are left out.</summary>
    protected static string Shown(Transform content) => string.Concat(Enumerable.Range(0, content.ChildCount)
        .Select(content.GetChild).Where(child => child.SceneObject.ActiveSelf).Select(child => child.Get<BaseListElement>()?.Data));

    /// <summary>
    /// Without an argument one frame passes; Tick(1) plays a second in steps of 0.02, which makes
    /// 50 frames.
    /// </summary>
    protected static void Tick(float seconds = Frame) => GameLoop.Play(seconds, Frame);

    protected static void Point(DeviceEventKind kind, float x, float y)
    {
        // Each event gets a frame of its own, so a press and the move after it are not handled
        // together.
        DeviceEvents.Add(new(kind) { Position = new(x, y) });
        Tick();
    }

    protected static void Wheel(float steps)
    {
        // The pointer is first put in the middle of the 400 x 300 list, so that the wheel finds it
        // below; the wheel event carries its steps in Position.
        DeviceEvents.Add(new(DeviceEventKind.MouseMoved) { Position = new(200, 150) });
        DeviceEvents.Add(new(DeviceEventKind.Wheel) { Position = new(0, steps) });
        Tick();
    }
}
