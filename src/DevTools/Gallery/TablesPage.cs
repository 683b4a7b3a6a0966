using System.Reactive;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Equipment;
using SVCore;

namespace DevTools.Gallery;

/// <summary>Everything that a table can be, side by side: nobody should need the words below.</summary>
static class TablesPage
{
    static readonly ObservableCountdownTimer _flies = new(20);

    [DrawnAs("gallery/tables")]
    static void Show()
    {
        Drawables.AddCamera();
        var hints = HintsPage.MakeManager();
        PlacementHints.Manager = hints;
        _flies.Tick(8);
        Add(hints, 0, "free");
        Add(hints, 1, "can be chosen", mode: TableSelectionMode.Selection);
        Add(hints, 2, "cannot be chosen", mode: TableSelectionMode.Selection, isFree: false);
        Add(hints, 3, "locked", isLocked: true, isFree: false);
        Add(hints, 4, "served", item: "items/waffle-2", isFree: false);
        Add(hints, 5, "dirty, flies will come", CleanState.Dirty, timer: _flies, isFree: false);
        Add(hints, 6, "somebody waits for it", CleanState.Stained, isWanted: true, isFree: false);
        Add(hints, 7, "being cleaned", CleanState.Cleaning, isFree: false);
        Add(hints, 8, "a lesson points at it").SetTutorialArrow(true);
    }

    static TableViewPlacement Add(FloatingHintManager hints, int number, string name,
        CleanState state = CleanState.Clean, TableSelectionMode mode = TableSelectionMode.Normal,
        bool isFree = true, bool isLocked = false, bool isWanted = false, string? item = null, IReadOnlyTimer? timer = null)
    {
        var place = new Vector3(number % 3 * 4.4f - 4.4f, 1.8f - number / 3 * 2.9f, 0);
        var table = Assets.Template("templates/gallery/table")!.Copy(place, Quaternion.Identity).Get<TableViewPlacement>()!;
        table.SetLevel(0, out _);
        table.LoadViewAsync(new Level()).Forget();
        var nothing = Observable.Never<Unit>();
        var dish = item == null ? null : SpriteLibrary.Find(item);
        table.BindData(new(
            Observable.Return(mode),
            Observable.Return(state),
            Observable.Return(isFree),
            Observable.Return(isLocked),
            Observable.Return((TableSlotState.Empty, TableSlotState.Empty)),
            Observable.Return((dish, (Sprite?)null)),
            Observable.Return(DirtKind.Food | DirtKind.Drink),
            [],
            Observable.Return(timer),
            isWanted ? Observable.Return(Unit.Default) : nothing,
            nothing,
            Observable.Never<int>(),
            nothing,
            System.Reactive.Concurrency.Scheduler.Immediate,
            static _ => { },
            static _ => { },
            static () => { }));
        HintsPage.AddLabel(hints, name, place - new Vector3(0, 0.35f, 0));
        return table;
    }

    sealed class Level : IViewSource
    {
        public Task<SceneObject?> LoadViewTemplateAsync() => Task.FromResult(Assets.Template("templates/cafe/table-double-2"));
    }
}
