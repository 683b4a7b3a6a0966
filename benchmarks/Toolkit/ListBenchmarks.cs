using BenchmarkDotNet.Attributes;
using Binding;
using Engine;

namespace Benchmarks.Toolkit;

/// <summary>
/// A window with a hundred thousand rows: opened, shown for one frame and closed again, and scrolled by a row and a half
/// in a frame. One frame has 16.7 ms.
/// </summary>
[MemoryDiagnoser]
public class ListBenchmarks
{
    const int Count = 100_000;
    const double Frame = 1.0 / 60;

    static readonly string[] _names = Array.ConvertAll(new string[100], static _ => $"Day {System.Random.Shared.Next(100)}");

    sealed class Day : VirtualListElementData
    {
        public StringProperty Name = new();
    }

    sealed class Guest : BaseListElementData
    {
        public StringProperty Name = new();
    }

    sealed class Model : BaseBindingBehaviourTarget
    {
        public VirtualListProperty<Day> Days = new(static (index, day) => day!.Name.Value = _names[index % _names.Length]);
        public ListProperty<Guest> Guests = new();
    }

    readonly SceneObject _window, _days, _guests;
    readonly RectTransform _daysContent;
    readonly InfinityListBinding _guestList;

    public ListBenchmarks()
    {
        _window = new("Window", null, typeof(RectTransform), typeof(Canvas));
        var model = _window.Add<Model>();
        model.Days.Count = Count;
        model.Guests.Fill(Count, i => new Guest { Size = new(400, 60) });
        for (int i = 0; i < Count; i++)
            model.Guests[i].Name.Value = _names[i % _names.Length];

        var shelf = new SceneObject("Templates");
        shelf.SetActive(false);
        _days = MakeDays(shelf.Transform);
        _guests = MakeGuests(shelf.Transform);
        _daysContent = _days.Copy(_window.Transform, active: true).Get<ScrollRect>()!.Content!;
        _guestList = _guests.Copy(_window.Transform, active: true).Get<InfinityListBinding>()!;
        GameLoop.Tick(Frame);
    }

    static (SceneObject List, RectTransform Content) MakeList(Transform parent)
    {
        var list = new SceneObject("List", parent, typeof(RectTransform), typeof(Image), typeof(RectMask));
        ((RectTransform)list.Transform).SizeDelta = new(400, 600);
        var content = (RectTransform)new SceneObject("Content", list.Transform, typeof(RectTransform)).Transform;
        content.AnchorMin = new(0, 1);
        content.AnchorMax = Vector2.One;
        content.Pivot = new(0.5f, 1);
        content.SizeDelta = default;
        return (list, content);
    }

    static T MakeRow<T>(Transform parent) where T : Behaviour
    {
        var row = new SceneObject("Row", parent, typeof(RectTransform), typeof(Image), typeof(T));
        ((RectTransform)row.Transform).SizeDelta = new(400, 60);
        new SceneObject("Name", row.Transform, typeof(RectTransform), typeof(Text), typeof(TextBinding)).Get<TextBinding>()!.Path = "Name";
        return row.Get<T>()!;
    }

    static SceneObject MakeDays(Transform parent)
    {
        var (list, content) = MakeList(parent);
        var view = list.Add<ScrollRect>();
        (view.Content, view.Horizontal) = (content, false);
        var binding = list.Add<InfinityVirtualGridListBinding>();
        (binding.Path, binding.ElementPrefab) = ("Days", MakeRow<VirtualListElement>(parent));
        (binding.Columns, binding.CellSize) = (1, new(400, 60));
        return list;
    }

    static SceneObject MakeGuests(Transform parent)
    {
        var (list, content) = MakeList(parent);
        var binding = list.Add<InfinityListBinding>();
        (binding.Path, binding.ElementPrefab) = ("Guests", MakeRow<CommonListElement>(parent));
        AuthoredField.Find(typeof(InfinityListBinding), "scrollController")!.Set(binding,
            new ScrollController { Content = content, Viewport = (RectTransform)list.Transform });
        return list;
    }

    void OpenAndClose(SceneObject list)
    {
        var copy = list.Copy(_window.Transform, active: true);
        GameLoop.Tick(Frame);
        copy.DestroyNow();
    }

    [Benchmark]
    public void OpenRowsWithoutElements() => OpenAndClose(_days);

    [Benchmark]
    public void OpenRowsWithElements() => OpenAndClose(_guests);

    [Benchmark]
    public void ScrollRowsWithoutElements()
    {
        _daysContent.AnchoredPosition = new(0, (_daysContent.AnchoredPosition.Y + 90) % 5_000_000);
        GameLoop.Tick(Frame);
    }

    [Benchmark]
    public void ScrollRowsWithElements()
    {
        _guestList.ContentPosition = (_guestList.ContentPosition + 90) % 5_000_000;
        GameLoop.Tick(Frame);
    }
}
