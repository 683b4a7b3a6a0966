using Engine;
using Game.World;

namespace Game.Tests.World;

public sealed class ScrollViewTests : GameTest
{
    const float Frame = 1 / 60f;

    /// <summary>Five things in a row that has ends; a pixel is a hundredth of the way from one to the next.</summary>
    sealed class Row : AdvancedScrollView<string, string>
    {
        public readonly List<int> Loaded = [];

        [NotAuthored] public int Start;

        protected override bool CanWrapAround => false;

        protected override IEnumerable<string> GetItems() => ["a", "b", "c", "d", "e"];

        protected override int CalculateInitialIndexInternal() => Start;

        protected override Task<string> LoadAndBindView(int index)
        {
            Loaded.Add(index);
            return index == 2 ? throw new InvalidOperationException("torn") : Task.FromResult($"view {index}");
        }

        protected override float GetDragDelta(PointerEvent e) => e.Delta.X / 100;

        protected override void LayoutItems(float position) { }

        public void Begin() => InitScrollView();
    }

    static Row Make(int start = 0)
    {
        var row = new SceneObject("Row").Add<Row>();
        row.Start = start;
        row.Begin();
        return row;
    }

    static void Drag(Row row, float pixels, int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            row.OnDrag(new() { Delta = new(pixels / frames, 0) });
            GameLoop.Tick(Frame);
        }
        row.OnPointerUp(new());
    }

    [Theory]
    [InlineData(0, -40, 60, 0)]    // slowly, not half the way
    [InlineData(0, -60, 60, 1)]
    [InlineData(0, -60, 6, 4)]     // a flick runs on
    [InlineData(0, 300, 6, 0)]     // against the end
    [InlineData(4, -300, 6, 4)]
    public void However_it_is_dragged_it_comes_to_rest_on_an_item(int start, float pixels, int frames, int rest)
    {
        var row = Make(start);
        Drag(row, pixels, frames);
        for (var i = 0; i < 600; i++)
        {
            GameLoop.Tick(Frame);
            Assert.InRange(row.RawPosition.Value, -0.3f, 4.3f);
        }
        Assert.Equal(rest, row.RawPosition.Value, 0.01f);
        Assert.Equal(rest, row.SelectedIndex.Value);
        Assert.True(row.IsLockedOnValue.Value);
    }

    [Fact]
    public void Steps_lead_to_the_neighbour_and_bounce_at_the_end()
    {
        var row = Make(3);
        row.ShowNext();
        Assert.Equal(4, row.SelectedIndex.Value);   // chosen as soon as it turns there
        GameLoop.Play(2);
        row.ShowNext();
        GameLoop.Play(0.1);
        Assert.InRange(row.RawPosition.Value, 4.02f, 4.3f);
        GameLoop.Play(3);
        Assert.Equal(4, row.RawPosition.Value, 0.01f);
        row.OnScroll(new() { ScrollDelta = new(0, 1) });
        Assert.Equal(3, row.SelectedIndex.Value);
        GameLoop.Play(2);
        row.OnScroll(new() { ScrollDelta = new(0, -1) });
        Assert.Equal(4, row.SelectedIndex.Value);
        GameLoop.Play(2);
        row.SetCanScroll(false);
        row.ShowPrev();
        Assert.Equal(4, row.SelectedIndex.Value);
    }

    [Fact]
    public void Views_come_from_the_middle_outwards_and_a_torn_one_holds_up_no_other()
    {
        var row = Make(3);
        Assert.Equal([3, 4, 2, 0, 1], row.Loaded);
        Assert.Equal("view 3", row.SelectedView.Value);
        Assert.Single(Errors);
    }
}
