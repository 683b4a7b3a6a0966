using Engine;
using Game.Equipment;

namespace Game.Tests.Equipment;

public sealed class PlacementTests : GameTest
{
    sealed class Shown : IViewSource
    {
        public TableView Template { get; } = Make();

        public bool Fails { get; init; }

        public Task<SceneObject?> LoadViewTemplateAsync() => Fails ? Task.FromException<SceneObject?>(new InvalidOperationException("no such view")) : Task.FromResult<SceneObject?>(Template.SceneObject);

        static TableView Make()
        {
            var view = new SceneObject("View").Add<TableView>();
            view.HideDuration = 0.5f;
            return view;
        }
    }

    static TableViewPlacement AddTable() => new SceneObject("Table").Add<TableViewPlacement>();

    [Fact]
    public void A_placement_shows_first_what_is_there_and_later_what_is_new()
    {
        var table = AddTable();
        table.SetLevel(0, out var isChanged);
        Assert.True(isChanged);
        var first = table.LoadViewAsync(new Shown());
        Assert.True(table.IsViewInstantiated);
        GameLoop.Play(0.02, 0.02);
        Assert.Equal((true, true, PlacementState.Unlocked), (first.IsCompletedSuccessfully, table.IsInitialized, table.State));

        var before = table.View.Value;
        table.SetLevel(1, out _);
        var upgrade = table.LoadViewAsync(new Shown());
        GameLoop.Play(0.3, 0.02);
        Assert.Same(before, table.View.Value);   // it is still vanishing
        GameLoop.Play(0.5, 0.02);
        Assert.NotSame(before, table.View.Value);
        Assert.True(before!.IsDestroyed);
        GameLoop.Play(2, 0.02);
        Assert.True(upgrade.IsCompletedSuccessfully);

        table.SetLevel(-1, out _);
        table.LoadViewAsync(null);
        GameLoop.Play(0.6, 0.02);
        Assert.Equal((false, PlacementState.Locked), (table.IsViewInstantiated, table.State));
    }

    [Fact]
    public void A_placement_keeps_what_it_shows_until_the_new_view_can_be_loaded()
    {
        var table = AddTable();
        table.SetLevel(-1, out var isChanged);
        Assert.Equal((false, true), (isChanged, table.IsInitialized));
        table.LoadViewAsync(new Shown());
        GameLoop.Play(3, 0.02);
        table.SetLevel(1, out _);
        var failed = table.LoadViewAsync(new Shown { Fails = true });
        GameLoop.Play(3, 0.02);
        Assert.True(failed.IsFaulted);
        Assert.True(table.View.Value.IsAlive());
        table.SetLevel(1, out isChanged);
        Assert.True(isChanged);
    }

    [Fact]
    public void A_touched_view_gives_way_and_comes_back()
    {
        var o = new SceneObject("Stall").Transform;
        o.LocalScale = new(2);
        PlacementTweens.PlayClickBounce(o);
        GameLoop.Play(0.06, 0.01);
        Assert.InRange(o.LocalScale.X, 1.89f, 1.93f);
        PlacementTweens.PlayClickBounce(o);
        GameLoop.Play(0.5, 0.01);
        Assert.Equal(2, o.LocalScale.X, 0.001f);
    }
}
