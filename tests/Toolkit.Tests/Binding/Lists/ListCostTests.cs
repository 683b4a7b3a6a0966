/*
 * Measures that scrolling through 100 000 rows allocates no memory, once with a virtual list,
 * whose rows are filled on request, and once with a list that holds an element for each row. Both
 * tests give the canvas a new owner of Rows, build a template with MakeRow and run
 * AssertScrollsForFree, which plays the input of ScrollOn frame by frame. Building and first
 * display lie outside the measurement. Each test finally checks the distance, because a list that
 * stood still would also allocate nothing.
 */
using System.Linq;
using Binding;
using Engine;

namespace Toolkit.Tests.Bindings;

public class ListCostTests : ListTest
{
    const int Count = 100_000;

    /// <summary>
    /// Made once in advance, because putting a name together while scrolling would itself allocate.
    /// </summary>
    static readonly string[] _names = [.. Enumerable.Range(0, 100).Select(i => $"Day {i}")];

    sealed class Day : VirtualListElementData
    {
        public StringProperty Name = new();
        public FloatProperty Stars = new();
        public BoolProperty IsOpen = new();
    }

    sealed class Calendar : BaseBindingBehaviourTarget
    {
        /// <summary>
        /// Fills the Day it is handed instead of making one. Index 7 gives "Day 7", 3 / 3 = 1 for
        /// Stars and a closed row, as 7 is not divisible by 3.
        /// </summary>
        public VirtualListProperty<Day> Rows = new(static (index, day) =>
        {
            day!.Name.Value = _names[index % _names.Length];
            day.Stars.Value = index % 4 / 3f;
            day.IsOpen.Value = index % 3 == 0;
        });
    }

    sealed class NamedRow : BaseListElementData
    {
        public StringProperty Name = new();
        public FloatProperty Stars = new();
        public BoolProperty IsOpen = new();
    }

    sealed class Register : BaseBindingBehaviourTarget
    {
        public ListProperty<NamedRow> Rows = new();
    }

    /// <summary>
    /// The paths are texts that have to match the property names in both Day and NamedRow; renaming
    /// one there breaks the link without a compiler error.
    /// </summary>
    static T MakeRow<T>() where T : Behaviour
    {
        var row = MakeTemplate<T>(new(400, 60), typeof(Image));
        new SceneObject("Name", row.Transform, typeof(RectTransform), typeof(Text), typeof(TextBinding)).Get<TextBinding>()!.Path = "Name";
        new SceneObject("Stars", row.Transform, typeof(RectTransform), typeof(Image), typeof(ImageFillBinding)).Get<ImageFillBinding>()!.Path = "Stars";
        new SceneObject("Open", row.Transform, typeof(RectTransform), typeof(Image), typeof(VisibilityBinding)).Get<VisibilityBinding>()!.Path = "IsOpen";
        return row;
    }

    [Fact]
    public void A_virtual_list_of_a_hundred_thousand_rows_scrolls_without_allocating()
    {
        Shop.DestroyNow();
        Canvas.SceneObject.Add<Calendar>().Rows.Count = Count;
        var (list, content) = MakeList<InfinityVirtualGridListBinding>();
        (list.ElementPrefab, list.Columns, list.CellSize) = (MakeRow<VirtualListElement>(), 1, new(400, 60));
        list.SceneObject.SetActive(true);
        AssertScrollsForFree();
        Assert.Equal(7, content.ChildCount);
        Assert.True(content.AnchoredPosition.Y > 2000);
    }

    [Fact]
    public void A_list_of_a_hundred_thousand_elements_scrolls_without_allocating()
    {
        Shop.DestroyNow();
        var register = Canvas.SceneObject.Add<Register>();
        // The heights alternate between 50, 60 and 70, so the place of a row does not follow from
        // its index times one height.
        register.Rows.Fill(Count, i => new NamedRow { Size = new(400, 50 + i % 3 * 10) });
        for (int i = 0; i < Count; i++)
            register.Rows[i].Name.Value = _names[i % _names.Length];
        var (list, content) = MakeList<InfinityListBinding>(isScrolled: false);
        list.ElementPrefab = MakeRow<CommonListElement>();
        AuthoredField.Find(typeof(InfinityListBinding), "scrollController")!.Set(list,
            new ScrollController { Content = content, Viewport = (RectTransform)list.Transform });
        list.SceneObject.SetActive(true);
        AssertScrollsForFree();
        Assert.True(list.ContentPosition > 2000);
    }

    void AssertScrollsForFree()
    {
        Assert.Equal(0, AllocatedBytes(() =>
        {
            for (int i = 0; i < 30; i++)
                ScrollOn(i);
        }));
        Assert.Empty(Texts);
    }

    /// <summary>In every ten frames the player flings the list once and turns the wheel once.</summary>
    static void ScrollOn(int frame)
    {
        // The pointer goes down at 50, rises by 20 a frame and is let go at 210. In the wheel
        // event Position carries the turn instead of a place.
        int step = frame % 10;
        var place = new Vector2(200, 50 + step * 20);
        DeviceEvents.Add(step switch
        {
            0 => new(DeviceEventKind.MouseDown) { Position = place },
            8 => new(DeviceEventKind.MouseUp) { Position = place },
            9 => new(DeviceEventKind.Wheel) { Position = new(0, -1) },
            _ => new(DeviceEventKind.MouseMoved) { Position = place },
        });
        GameLoop.Tick(Frame);
    }
}
